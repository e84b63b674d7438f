// Turns the figures into armatures: one atlas of parts, bones, and the small motions that keep them alive.
import { execFileSync } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import { PNG } from 'pngjs';
import { write } from './picture.mjs';

/**
 * The source is found relative to the folder above this one, the output folder relative to where
 * the command is run.
 */
const [, , source, folder] = process.argv;
/**
 * The module must export figures, an object that maps each name to its defs and slots. A slot is
 * [slot, bone, displays], where bone is a key of joints and displays maps names to SVG text.
 */
const { figures } = await import(new URL(`../${source}`, import.meta.url));
const density = 1.5;                                   // pixels of the atlas per unit of the drawing
/**
 * Wider than the 768 units of a figure, so that shapes and strokes near the rim are not cut. Every
 * part is drawn on this whole page, 1272 by 1935 pixels.
 */
const view = { x: -40, y: -40, width: 848, height: 1290 };
const foot = [384, 900];                               // the figure's own origin, below the breast
const gap = 3;

// Where each bone turns, in units of the drawing.
const joints = { torso: foot, head: [384, 610], eyes: [384, 408], brows: [384, 340], mouth: [384, 512], talk: [384, 502] };
const parents = { head: 'torso', eyes: 'head', brows: 'head', mouth: 'head', talk: 'head' };

mkdirSync(folder, { recursive: true });
for (const [name, figure] of Object.entries(figures)) {
    // Each display is drawn with all the figure's defs, since it stands alone on its page. The
    // name built here is looked up again by skeleton, so both must build it alike.
    const parts = figure.slots.flatMap(([slot, bone, displays]) =>
        Object.entries(displays).map(([display, svg]) => cut(`${slot}_${display}`, bone, figure.defs + svg)));
    // Pack writes x and y into these same part objects, so it has to run before the list of
    // SubTexture is made.
    const atlas = pack(parts);
    write(`${folder}/${name}_tex.png`, atlas);
    save(`${name}_tex.json`, {
        name, imagePath: `${name}_tex.png`, width: atlas.width, height: atlas.height,
        SubTexture: parts.map(({ name, x, y, picture }) => ({ name, x, y, width: picture.width, height: picture.height })),
    });
    save(`${name}_ske.json`, skeleton(name, figure, parts));
}

/** Draws one part alone and cuts it to what is visible. */
function cut(name, bone, svg) {
    const page = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${view.x} ${view.y} ${view.width} ${view.height}">${svg}</svg>`;
    // The drawing goes in and the PNG comes out through pipes. The buffer limit is raised to 1 GiB
    // because output beyond Node's default limit would make the call throw.
    const drawn = PNG.sync.read(execFileSync('rsvg-convert', ['-w', `${view.width * density}`], { input: page, maxBuffer: 1 << 30 }));
    // The box starts inside out, so the first visible pixel sets all four edges. Right and bottom
    // lie one past the last visible pixel, so plain differences give the size. A display needs at
    // least one visible pixel.
    let [left, top, right, bottom] = [drawn.width, drawn.height, 0, 0];
    for (let y = 0; y < drawn.height; y++) {
        for (let x = 0; x < drawn.width; x++) {
            if (drawn.data[4 * (y * drawn.width + x) + 3] === 0) continue;
            [left, top, right, bottom] = [Math.min(left, x), Math.min(top, y), Math.max(right, x + 1), Math.max(bottom, y + 1)];
        }
    }
    const picture = new PNG({ width: right - left, height: bottom - top });
    PNG.bitblt(drawn, picture, left, top, picture.width, picture.height, 0, 0);
    // The middle of the cut picture in the drawing's own position, but in atlas pixels. Columns
    // 600 to 672 have their middle at 636, and the view's -60 makes it 576, which is x 384; for
    // the eyes bone the offset below is then 0.
    const middle = [(left + right) / 2 + view.x * density, (top + bottom) / 2 + view.y * density];
    return { name, picture, at: middle.map((v, i) => round(v - joints[bone][i] * density)) };
}

/** Puts the parts on shelves, the tall ones first. */
function pack(parts, width = 2048) {
    let [x, y, shelf] = [gap, gap, 0];
    // Sorting a copy leaves parts in the order of the slots, while the positions still land in the
    // shared objects.
    for (const part of [...parts].sort((a, b) => b.picture.height - a.picture.height)) {
        if (x + part.picture.width + gap > width) [x, y, shelf] = [gap, y + shelf + gap, 0];
        Object.assign(part, { x, y });
        x += part.picture.width + gap;
        shelf = Math.max(shelf, part.picture.height);
    }
    const atlas = new PNG({ width, height: Math.ceil((y + shelf + gap) / 4) * 4 });
    for (const { picture, x, y } of parts) PNG.bitblt(picture, atlas, 0, 0, picture.width, picture.height, x, y);
    return atlas;
}

function skeleton(name, figure, parts) {
    const bones = Object.entries(joints).map(([bone, joint]) => {
        const base = parents[bone] ? joints[parents[bone]] : foot;
        // Places are relative to the parent's joint. Eyes at y 408 under head at 610 give -202,
        // and times 1.5 that is -303; torso gets 0, 0.
        return { name: bone, parent: parents[bone] ?? 'root', transform: { x: (joint[0] - base[0]) * density, y: (joint[1] - base[1]) * density } };
    });
    return {
        name, version: '5.5', compatibleVersion: '5.5', frameRate: 24,
        armature: [{
            type: 'Armature', name, frameRate: 24,
            bone: [{ name: 'root' }, ...bones],
            slot: figure.slots.map(([slot, bone]) => ({ name: slot, parent: bone, ...(slot === 'talk' && { color: { aM: 0 } }) })),
            skin: [{
                slot: figure.slots.map(([slot, , displays]) => ({
                    name: slot,
                    display: Object.keys(displays).map(display => {
                        const { name, at: [x, y] } = parts.find(part => part.name === `${slot}_${display}`);
                        return { type: 'image', name, transform: { x, y } };
                    }),
                })),
            }],
            animation: motions(),
            defaultActions: [{ gotoAndPlay: 'idle' }],
        }],
    };
}

/**
 * The key durations of a channel add up to the length of its motion, as 5, 5, 4 and 4 make 18 in
 * nod; keep this when changing one. Where a closing key of length 0 stands, it repeats the first
 * pose, so the motion ends where it began and a repeated one does not jump.
 */
function motions() {
    const turn = (...keys) => keys.map(([duration, rotate]) => ({ duration, tweenEasing: 0, rotate }));
    // Distances are written in drawing units and turned into atlas pixels here; the factors in
    // size and the angles in turn need no such change.
    const move = (...keys) => keys.map(([duration, x, y]) => ({ duration, tweenEasing: 0, x: x * density, y: y * density }));
    const size = (...keys) => keys.map(([duration, x, y]) => ({ duration, tweenEasing: 0, x, y }));
    const bone = (name, { rotate, translate, scale }) => ({ name, ...(translate && { translateFrame: translate }), ...(rotate && { rotateFrame: rotate }), ...(scale && { scaleFrame: scale }) });
    const seen = (slot, alpha) => ({ name: slot, colorFrame: [{ duration: 1, value: { aM: alpha } }] });
    const motion = (name, duration, playTimes, bones, slots = []) => ({ name, duration, playTimes, fadeInTime: 0.15, bone: bones, slot: slots });

    // Equal neighbouring keys hold the eyes open, and 0.08 is nearly shut. They close at frames
    // 46, 106 and 114, the last two making a double blink, and the keys add up to idle's 144.
    const blink = size([44, 1, 1], [2, 1, 1], [2, 1, 0.08], [56, 1, 1], [2, 1, 1], [2, 1, 0.08], [4, 1, 1], [2, 1, 1], [2, 1, 0.08], [28, 1, 1], [0, 1, 1]);
    return [
        // Breathing and blinking: the figure is never quite still.
        motion('idle', 144, 0, [
            bone('torso', { scale: size([36, 1, 1], [36, 1.004, 1.012], [36, 1, 1], [36, 1.004, 1.012], [0, 1, 1]) }),
            bone('head', { rotate: turn([48, 0], [48, 0.9], [48, -0.6], [0, 0]), translate: move([36, 0, 0], [36, 0, -2.5], [36, 0, 0], [36, 0, -2.5], [0, 0, 0]) }),
            bone('eyes', { scale: blink }),
        ]),
        motion('nod', 18, 1, [bone('head', { translate: move([5, 0, 0], [5, 0, 15], [4, 0, 2], [4, 0, 8], [0, 0, 0]), rotate: turn([9, 0], [9, 1.5], [0, 0]) })]),
        motion('shake', 22, 1, [bone('head', { rotate: turn([4, 0], [5, -4], [5, 4], [4, -3], [4, 1], [0, 0]), translate: move([4, 0, 0], [5, -10, 2], [5, 10, 2], [4, -7, 1], [4, 3, 0], [0, 0, 0]) })]),
        motion('hop', 16, 1, [bone('torso', { translate: move([3, 0, 0], [4, 0, 8], [5, 0, -34], [4, 0, 5], [0, 0, 0]), scale: size([3, 1, 1], [4, 1.02, 0.97], [5, 0.985, 1.03], [4, 1.015, 0.985], [0, 1, 1]) })]),
        motion('start', 14, 1, [bone('head', { translate: move([2, 0, 0], [8, 0, -18], [4, 0, -4], [0, 0, 0]) }), bone('brows', { translate: move([2, 0, 0], [10, 0, -12], [2, 0, -3], [0, 0, 0]) })]),
        motion('sigh', 40, 1, [
            bone('torso', { scale: size([12, 1, 1], [10, 1.01, 1.03], [18, 0.995, 0.975], [0, 1, 1]) }),
            bone('head', { translate: move([12, 0, 0], [10, 0, -8], [18, 0, 14], [0, 0, 0]), rotate: turn([22, 0], [18, -3], [0, 0]) }),
        ]),
        motion('shiver', 12, 0, [bone('torso', { translate: move([2, 0, 0], [2, 2.5, 0], [2, -2.5, 0.6], [2, 2, 0], [2, -2, 0.5], [2, 1.5, 0], [0, 0, 0]) }), bone('head', { rotate: turn([3, 0], [3, 0.7], [3, -0.7], [3, 0.4], [0, 0]) })]),
        motion('walk', 20, 0, [bone('torso', { translate: move([5, 0, 0], [5, 0, -12], [5, 0, 0], [5, 0, -12], [0, 0, 0]), rotate: turn([5, 0], [10, 1.4], [5, -1.4], [0, 0]) })]),
        // Speech blends these two by loudness; the drawn mouth gives way to one that opens.
        motion('speak_min', 1, 0, [bone('talk', { scale: size([1, 0.95, 0.22]) })], [seen('mouth', 0), seen('talk', 100)]),
        motion('speak_max', 1, 0, [bone('talk', { scale: size([1, 1, 1]) })], [seen('mouth', 0), seen('talk', 100)]),
        motion('speak_stop', 1, 1, [bone('talk', { scale: size([1, 1, 1]) })], [seen('mouth', 100), seen('talk', 0)]),
    ];
}

function save(name, data) {
    writeFileSync(`${folder}/${name}`, `${JSON.stringify(data, null, 1)}\n`);
}

function round(value) {
    return Math.round(value * 100) / 100;
}
