// Renders the places of "The Last Lamp" in layers and writes the part of the stage layout that puts them together.
import { writeFileSync } from 'node:fs';
import { gradient } from '../lib/draw.mjs';
import { paint, plot, write } from '../lib/picture.mjs';
import { layers, layout } from '../lib/stage.mjs';
import * as coast from '../scenery/coast.mjs';
import * as gallery from './places/gallery.mjs';
import * as kitchen from './places/kitchen.mjs';
import * as lamproom from './places/lamproom.mjs';
import { deck } from './places/pier.mjs';
import * as water from './places/water.mjs';

/**
 * The root for everything that is written; images and layout go into its stage folder.
 */
const folder = process.argv[2];
const { hours, shown, view } = coast;
/**
 * picture is used for two things at once: it paints under the given name, and what it returns goes
 * into the layout text of a node.
 */
const { picture, above, below, soft, endless } = layers(folder);
const { node, variants, moving, scroll, ripples } = layout;

/** How far each place of a water picture is drawn to and fro: in rows that grow towards us, and not at all above the horizon. */
write(`${folder}/stage/ripples.png`, plot(64, 256, (x, y) => {
    // Nothing moves down to 0.27 of the height. From there near climbs from 0 to 1 at the foot.
    const near = Math.max(0, (y - 0.27) / 0.73);
    // row falls from 280 at the horizon to 56 at the foot, and it falls fastest at the top. That
    // packs the ripples tightly far away and spreads them out close by.
    const row = 70 / (0.25 + near);
    // near is also the strength, so a channel is 0 at the horizon. The sine of x makes one full
    // turn over the width, so the left and right edges agree.
    const channel = (speed, phase) => Math.round(255 * near ** 0.7 * (0.5 + 0.5 * Math.sin(speed * row + phase + 1.5 * Math.sin(2 * Math.PI * x))));
    // Three speeds and phases give three patterns that don't move in step; the last channel stays
    // opaque.
    return [channel(1, 0), channel(1.37, 2), channel(0.71, 4), 255];
}));

/** Two gulls that have nowhere to be. */
const gulls = (() => {
    const wing = up => `<path d="M10 ${up ? 14 : 34}Q34 ${up ? 10 : 22} 50 30Q66 ${up ? 10 : 22} 90 ${up ? 14 : 34}Q68 ${up ? 22 : 30} 54 38Q50 42 46 38Q32 ${up ? 22 : 30} 10 ${up ? 14 : 34}Z" fill="#fff6ee"/><path d="M10 ${up ? 14 : 34}l12 -1M90 ${up ? 14 : 34}l-12 -1" stroke="#4a4a7d" stroke-width="4" stroke-linecap="round"/>`;
    // The two wing positions become two files, and the sequence in gull shows them by the same
    // names. Rename them in both places.
    for (const [name, up] of [['up', true], ['down', false]]) {
        paint(`${folder}/stage/harbour/gull_${name}.png`, `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 50">${wing(up)}</svg>`, { width: 100, height: 50 });
    }
    // times is the text with how long each frame lasts, one number per frame in the order up,
    // down. The height is half the width because the frames are 100 by 50.
    const gull = (x, y, w, path, times) => `<animation path="anim/${path}.xml"><sequence x="${x}" y="${y}" times="${times}" loop="true">${['up', 'down'].map(name => `<image path="stage/harbour/gull_${name}.png" layer="far" w="${w}" h="${w / 2}"/>`).join('')}</sequence></animation>`;
    // The second gull is smaller and beats in a cycle of 0.72 against 1.2, so the two don't flap
    // together.
    return gull(180, 1110, 54, 'glide', '0.9;0.3') + gull(330, 1190, 36, 'glide_far', '0.4;0.32');
})();

/** The night when no lamp burns: over the place, but behind people and their lanterns. */
const darkness = variants('lamp', 'on', { off: `<image layer="near" x="414" y="736" w="${shown.width}" h="${shown.height}" r="0.015" g="0.02" b="0.06" a="0.62"/>` });

/** Darkness at the foot of the screen carries the text and hides where the figures end. */
const footlight = (() => {
    // The shade starts fully clear at 800, where its rectangle begins, so no edge shows. It is
    // nearly solid from the stop at 0.77, which lies at about 1317.
    const shade = gradient([[0, '#10152e', 0], [0.3, '#10152e', 0.34], [0.6, '#0e1229', 0.84], [0.77, '#0d1126', 0.985], [1, '#0c1024', 0.99]], { y1: 800, y2: 1472, units: 'userSpaceOnUse' });
    return picture('footlight', 'shade', `${shade.svg}<rect x="${view.x}" y="800" width="${view.width}" height="716" fill="${shade.paint}"/>`, { area: below(800), density: 0.25, colours: 0 });
})();

/**
 * Sky and lamp are separate choices, with the lamp nested in the sky, so a scene can change one
 * and keep the other.
 */
const harbour = node('harbour',
    variants('sky', 'dusk', Object.fromEntries(['dusk', 'night', 'storm', 'dawn'].map(name => {
        const hour = hours[name];
        const stormy = name === 'storm';
        // The list runs from the back to the front: sky, stars, clouds, sea, headland, tower,
        // deck. At dawn the lamp starts 'off' and the lantern and the light on the sea are left
        // out. Beam and glow have a form only for 'on' and carry no hour in their names, as they
        // are drawn alike each time.
        return [name, [
            picture(`harbour/${name}_sky`, 'sky', coast.sky(hour), soft),
            hour.stars ? moving('twinkle', picture(`harbour/${name}_stars`, 'sky', coast.stars(hour), { area: above(560), density: 0.75, white: true, colours: 0 })) : '',
            scroll(stormy ? 0.006 : 0.0012, picture(`harbour/${name}_clouds`, 'far', stormy ? water.murk() : coast.clouds(hour), { area: endless(stormy ? 620 : 780), density: 0.5 })),
            ripples(picture(`harbour/${name}_sea`, 'far', coast.hills(hour) + coast.sea(hour, { lamp: name === 'dawn' ? 0 : 1 }), { area: below(700, 560), density: 0.75 })),
            stormy ? '' : gulls,
            stormy ? moving('swell_far', picture('harbour/storm_waves_far', 'mid', water.ridge(880, { seed: 4, height: 16, colour: '#40517a', deep: '#202d50', foam: '#c8d8f2', density: 2 }), { area: below(846, 260), density: 0.75 })) : '',
            variants('lamp', name === 'dawn' ? 'off' : 'on', {
                on: moving('sweep', picture('harbour/beam', 'mid', coast.beam(), { area: above(640), density: 0.25, colours: 0 })),
            }),
            picture(`harbour/${name}_headland`, 'mid', coast.headland(hour) + coast.cottage(hour), { area: { x: 400, y: 640, width: 664, height: 640 } }),
            variants('lamp', name === 'dawn' ? 'off' : 'on', Object.fromEntries([['on', 1], ['off', 0]].map(([lamp, lit]) =>
                [lamp, picture(`harbour/${name}_tower_${lamp}`, 'mid', coast.lighthouse(hour, { lamp: lit }), { area: { x: 590, y: 130, width: 220, height: 770 }, density: 2 })]))),
            variants('lamp', name === 'dawn' ? 'off' : 'on', { on: moving('glimmer', picture('harbour/glow', 'mid', coast.glow(), { area: { x: 370, y: -18, width: 660, height: 660 }, ...soft })) }),
            stormy ? moving('swell_near', picture('harbour/storm_waves_near', 'mid', water.ridge(1010, { seed: 7, height: 34, colour: '#3a4a72', deep: '#172144', foam: '#dbe7fb', density: 1.4 }), { area: below(936, 260), density: 0.75 })) : '',
            picture(`harbour/${name}_deck`, 'near', deck(hour, { lantern: name === 'dawn' ? 0 : 1 }), { area: below(690) }),
        ].join('')];
    }))), footlight);

/**
 * The sky decides what lies beyond the rail, the lamp decides the rail itself. The cold rail
 * therefore takes its colours from the storm even on a clear night.
 */
const watch = node('gallery',
    variants('sky', 'night', Object.fromEntries(['night', 'storm'].map(name => {
        const hour = hours[name];
        // The storm reuses the clouds of the open bay, moved up by 260 to fit the strip above this
        // higher view.
        return [name, [
            picture(`gallery/${name}_sky`, 'sky', gallery.far(hour), { area: above(760), density: 0.75 }),
            scroll(name === 'storm' ? 0.005 : 0.001, picture(`gallery/${name}_clouds`, 'sky', name === 'storm' ? `<g transform="translate(0 -260)">${water.murk()}</g>` : gallery.drift(hour), { area: endless(420), density: 0.5 })),
            ripples(picture(`gallery/${name}_bay`, 'far', gallery.bay(hour) + gallery.farrow(hour), { area: below(280, 980) })),
        ].join('')];
    }))),
    variants('lamp', 'on', {
        on: moving('sweep_over', picture('gallery/beam', 'mid', gallery.overhead(), { area: { ...shown, y: -200, height: 660 }, density: 0.25, colours: 0 })) + picture('gallery/rail_warm', 'near', gallery.rail(hours.night), { area: below(880) }),
        off: picture('gallery/rail_cold', 'near', gallery.rail(hours.storm, 0), { area: below(880) }),
    }), variants('memory', 'no', { yes: picture('gallery/forty_one', 'far', gallery.remembered(), { area: { x: -80, y: 330, width: 990, height: 230 } }) }), footlight);

/**
 * The state 'gone' is the bare room, without lens or light. The lens crop is 440 wide, 220 to each
 * side of 414, and the outer bars need 214.5 of it. The night outside is cut at 830, just below
 * the ledge that covers its lower edge. An oil lamp flickers where the others glimmer.
 */
const lampRoom = node('lamproom',
    variants('sky', 'night', Object.fromEntries(['night', 'storm'].map(name =>
        [name, picture(`lamproom/${name}`, 'far', lamproom.outside(hours[name]), { area: above(830), density: 0.75 })]))),
    picture('lamproom/room', 'mid', lamproom.room()),
    variants('lamp', 'on', Object.fromEntries(['on', 'oil', 'off', 'gone'].map(lamp => [lamp, lamp === 'gone' ? '' :
        picture(`lamproom/lens_${lamp}`, 'near', lamproom.lens(lamp), { area: { x: 194, y: 80, width: 440, height: 1064 }, density: 1.5 })
        + moving(lamp === 'oil' ? 'flicker' : 'glimmer', picture(`lamproom/air_${lamp}`, 'near', lamproom.air(lamp), { density: 0.25, colours: 0 }))]))),
    darkness, footlight);

/**
 * Only the porthole depends on the hour, but the whole room is painted once for dusk and once for
 * night, since it is a single picture. The table is apart, in the front layer.
 */
const stove = node('kitchen',
    variants('sky', 'dusk', Object.fromEntries([['dusk', 'kitchen/room'], ['night', 'kitchen/room_night']].map(([name, file]) =>
        [name, picture(file, 'mid', kitchen.walls() + kitchen.porthole(hours[name]) + kitchen.shelves() + kitchen.stove() + kitchen.lampLight())]))),
    picture('kitchen/table', 'front', kitchen.table(), { area: below(1180), density: 0.75 }), footlight);

/**
 * The crop starts 12 above the wave's height and reaches far enough down to end behind the next
 * ridge: 'far' covers 575 to 906 and 'middle' starts at 644; 'middle' ends near 1026 and 'near'
 * starts at 776.
 */
const wave = (name, y, options) => moving(`swell_${name}`, picture(`sea/${name}`, name === 'near' ? 'near' : 'mid', water.ridge(y, options), { area: below(y - options.height - 12, 2.4 * options.height + 300), density: 0.75 }));
/**
 * The ridges come from far to near and grow in height, 13, 34 and 62, while their colours darken.
 * The boat has a movement of its own, apart from the swell.
 */
const openSea = node('sea',
    picture('sea/sky', 'sky', coast.sky(hours.storm), soft),
    scroll(0.008, picture('harbour/storm_clouds', 'far', '', { area: endless(620), density: 0.5 })),
    variants('lamp', 'on', Object.fromEntries(['on', 'oil', 'off'].map(lamp => [lamp, picture(`sea/headland_${lamp}`, 'far', water.headlandFar(lamp), { area: { ...shown, y: 130, height: 560 }, density: 0.75 })]))),
    wave('far', 600, { seed: 3, height: 13, colour: '#4d5f86', deep: '#26345a', foam: '#c8d8f2', density: 2 }),
    wave('middle', 690, { seed: 5, height: 34, colour: '#43557f', deep: '#1b2647', foam: '#d4e2f8', density: 1.4 }),
    wave('near', 850, { seed: 8, height: 62, colour: '#384973', deep: '#0f1732', foam: '#e2ecfc' }),
    darkness, footlight,
    moving('heave', picture('sea/boat', 'front', water.gunwale(), { area: { x: -300, y: 960, width: 1430, height: 556 } })));

/**
 * The near sheet has 90 long drops and the far one 160 short ones, as i is 0 and then 1. The far
 * sheet also has the lower speed, which sets it back.
 */
const rain = node('rain', ...[['near', 2, 90, -2.6], ['far', 5, 46, -1.9]].map(([name, seed, long, speed], i) => {
    // The layout needs the path without the folder, the painter needs it with the folder in front.
    const path = `stage/rain_${name}.png`;
    paint(`${folder}/${path}`, water.rain({ seed, long, count: 90 + 70 * i }), { width: 512, height: 512, white: true });
    // Three tiles 900 wide stand 900 apart, so they touch without a gap, and the drops that wrap
    // in water.rain join up where they meet. Stretching the square tile to 1560 in height makes
    // the drops longer still.
    const tiles = [-1, 0, 1].map(column => `<image path="${path}" layer="weather" x="${414 + 900 * column}" y="736" w="900" h="1560"/>`).join('');
    return `<scroll speedx="0.12" speedy="${speed}" scaley="0.6">${tiles}</scroll>`;
}));

/**
 * The two sheets drift in opposite directions and at different speeds. Both are cut to the full
 * view, because the banks repeat after exactly one view width and a narrower crop would show a
 * seam. The near sheet is thinner and has fewer banks, so that it doesn't hide the figures' place.
 */
const fog = node('fog',
    scroll(0.004, picture('fog_far', 'near', water.fog({ from: 250, count: 64 }), { area: view, density: 0.25, colours: 0 })),
    scroll(-0.007, picture('fog_near', 'weather', water.fog({ seed: 5, count: 20, from: 620, to: 1300, thick: 0.45 }), { area: view, density: 0.25, colours: 0 })));

// Forty windows come on in four rounds.
const forty = node('forty', ...[0, 1, 2, 3].map(round =>
    moving(`light_up_${round + 1}`, picture(`gallery/forty_${round + 1}`, 'far', gallery.remembered(round, 4), { area: { x: -80, y: 330, width: 990, height: 230 } }))));

// The window across the bay and the lamp's answer are objects of their own: they have something to say.
const [wx, wy] = gallery.window;
// The returned text is dropped here and in the next call; they run only to paint their files.
picture('gallery/answer', 'mid', gallery.answer(), soft);
// The crop follows gallery.window: 80 to the left, right and top, and 260 below it.
picture('gallery/window', 'far', gallery.lit(), { area: { x: wx - 80, y: wy - 80, width: 160, height: 340 }, density: 2, colours: 0 });

// The nodes were built as the constants above were set, so this step only gathers them into one
// file. A new place has to be added to this list to reach the layout.
writeFileSync(`${folder}/stage/places.xml`, layout.write(harbour, watch, lampRoom, stove, openSea, rain, fog, forty));
