// What locks and challenges are made of: brass dials, small lamps for the lives, rings of light.
import { gradient, radial, times } from '../lib/draw.mjs';
import { paint } from '../lib/picture.mjs';

const folder = `${process.argv[2]}/Minigames`;
/**
 * Pixels for each unit of a drawing unless a call to draw says otherwise: the dial of 140 by 228
 * becomes 420 by 684. The calls below can use functions declared further down, but constants have
 * to be set before them.
 */
const scale = 3;

const brass = { shine: '#FFF0C4', light: '#F6CB74', face: '#E0A548', deep: '#B0752A', dark: '#6E4216' };
const iron = { light: '#66719A', face: '#444E78', deep: '#2B3357', dark: '#171E3B' };

dial();
lamp('LampOff', false);
lamp('LampOn', true);
chest();
rings();

/** A drum seen from the front, and the frame that it turns in. What the drum shows lies between the two. */
function dial() {
    // Drum and frame share this size and the corner radius of 22, so that the two pictures cover
    // each other exactly when stacked.
    const [width, height] = [140, 228];
    // The stops mirror each other about 0.5 (0.14 and 0.86, 0.36 and 0.64), which makes the flat
    // rectangle look round: bright across the middle, dark where it turns away at top and bottom.
    const drum = gradient([
        [0, brass.dark], [0.14, brass.deep], [0.36, brass.light], [0.5, brass.shine], [0.64, brass.light], [0.86, brass.deep], [1, brass.dark],
    ]);
    draw('Drum', width, height, `${drum.svg}<rect width="${width}" height="${height}" rx="22" fill="${drum.paint}"/>`);

    // Fully clear between 0.34 and 0.66, which is about y 78 to 150 of 228, so the middle of the
    // drum shows undimmed through the frame.
    const shade = gradient([[0, '#1B0E02', 0.9], [0.16, '#2A1704', 0.5], [0.34, '#3C2A0D', 0], [0.66, '#3C2A0D', 0], [0.84, '#2A1704', 0.5], [1, '#1B0E02', 0.9]]);
    const rim = gradient([[0, brass.shine], [0.3, brass.face], [0.7, brass.deep], [1, brass.light]], { x2: 0.35 });
    // A pair of arrowheads that point inwards. Their bases stand at 7 from either side, just where
    // the rim ends; at y 114 the tips lie at x 19 and x 121.
    const mark = y => `<path d="M7 ${y - 9}l12 9l-12 9z" fill="#D9604F"/><path d="M${width - 7} ${y - 9}l-12 9l12 9z" fill="#D9604F"/>`;
    // A stroke is painted half to each side of its path, so the rim of 7 has to start at 3.5 to
    // fill the band from 0 to 7 without being cut off at the edge.
    draw('DialFrame', width, height, `${shade.svg}${rim.svg}
        <rect width="${width}" height="${height}" rx="22" fill="${shade.paint}"/>
        <rect x="3.5" y="3.5" width="${width - 7}" height="${height - 7}" rx="19" fill="none" stroke="${rim.paint}" stroke-width="7"/>
        <rect x="7.5" y="7.5" width="${width - 15}" height="${height - 15}" rx="15" fill="none" stroke="${brass.dark}" stroke-opacity="0.7" stroke-width="1.5"/>
        ${mark(height / 2)}`);
}

/** A ship's lantern, burning or out. */
function lamp(name, burns) {
    const metal = burns ? brass.face : iron.light;
    const edge = burns ? brass.deep : iron.face;
    const light = radial([[0, '#FFFBE6'], [0.4, '#FFE08A'], [1, '#F0A63C']], { cy: 0.6, r: 0.6 });
    const halo = radial([[0, '#FFC85A', 0.65], [0.5, '#FFB84A', 0.2], [1, '#FFB84A', 0]]);
    // Both states use the same size and outlines, so swapping one picture for the other moves
    // nothing. The halo touches both sides of the 72 units (36 plus or minus 36) and fades to
    // nothing there, so no hard edge shows. An unlit lamp keeps its flame in the drawing at
    // opacity 0.
    draw(name, 72, 84, `${light.svg}${halo.svg}
        ${burns ? `<circle cx="36" cy="46" r="36" fill="${halo.paint}"/>` : ''}
        <path d="M28 19a8 9 0 0 1 16 0" fill="none" stroke="${metal}" stroke-width="3"/>
        <path d="M24 27q12 -15 24 0z" fill="${metal}"/>
        <rect x="21" y="26" width="30" height="5" rx="2.5" fill="${edge}"/>
        <path d="M24 31h24q5 17 0 31h-24q-5 -14 0 -31z" fill="${burns ? light.paint : iron.dark}" fill-opacity="${burns ? 1 : 0.85}"/>
        <path d="M36 37q8 10 0 20q-8 -10 0 -20z" fill="#FFFFFF" fill-opacity="${burns ? 0.95 : 0}"/>
        <path d="M29 31q-3 16 0 31M43 31q3 16 0 31" fill="none" stroke="${edge}" stroke-width="1.8"/>
        <rect x="20" y="61" width="32" height="7" rx="3" fill="${metal}"/>`);
}

/** What is locked where the story has no picture of its own: a sea chest. */
function chest() {
    const [width, height] = [700, 560];
    const wood = gradient([[0, '#8A5636'], [0.5, '#734329'], [1, '#4E2B1E']]);
    const lid = gradient([[0, '#A96D45'], [0.55, '#8A5636'], [1, '#653A26']]);
    const band = gradient([[0, iron.light], [0.4, iron.face], [1, iron.deep]]);
    const plate = gradient([[0, brass.shine], [0.35, brass.light], [0.75, brass.face], [1, brass.deep]], { x2: 0.4 });
    const ground = radial([[0, '#0B1024', 0.55], [1, '#0B1024', 0]]);
    // The white dot sits up and to the left of the centre, the same for each rivet, so the light
    // seems to come from one side. openChest gets this function handed in and so draws the same
    // rivets.
    const rivet = (x, y, colour = iron.light) => `<circle cx="${x}" cy="${y}" r="6" fill="${colour}"/><circle cx="${x - 1.5}" cy="${y - 2}" r="2.2" fill="#fff" fill-opacity="0.5"/>`;
    // x is the left edge. The top swells by 8, 46 and 8 to a width of 62, so the rivets belong at
    // x + 31. The straps at 128 and 510 are mirrored about the middle of the chest at 350: the
    // second ends at 572, as far from it as the first begins.
    const strap = x => `<path d="M${x} 108q2 -50 8 -66h46q6 16 8 66v372h-62z" fill="${band.paint}"/>
        ${[76, 150, 190, 290, 380, 450].map(y => rivet(x + 31, y)).join('')}`;
    // The order makes the layers: box, lid, straps over both, the band across the straps and the
    // lock plate on top. The grooves between the boards shrink by 4 on each side from one to the
    // next, since the sides of the box lean inwards. They run from 66 to 634, then 70 to 630, then
    // 74 to 626.
    draw('Chest', width, height, `${wood.svg}${lid.svg}${band.svg}${plate.svg}${ground.svg}
        <ellipse cx="350" cy="492" rx="345" ry="50" fill="${ground.paint}"/>
        <path d="M62 220h576l-14 250q-1 16 -18 16h-512q-17 0 -18 -16z" fill="${wood.paint}"/>
        ${times(3, i => `<path d="M${66 + 4 * i} ${290 + 64 * i}h${568 - 8 * i}" stroke="#2F1811" stroke-opacity="0.55" stroke-width="4"/>`)}
        <path d="M52 224q-4 -150 70 -182q228 -30 456 0q74 32 70 182z" fill="${lid.paint}"/>
        <path d="M60 160q10 -62 44 -86M60 196h580M92 98q260 -26 516 0" fill="none" stroke="#3B2015" stroke-opacity="0.45" stroke-width="4"/>
        <path d="M120 56q230 -28 460 0" fill="none" stroke="#FFD9A0" stroke-opacity="0.35" stroke-width="5" stroke-linecap="round"/>
        ${strap(128)}${strap(510)}
        <rect x="46" y="206" width="608" height="34" rx="8" fill="${band.paint}"/>
        ${[70, 230, 270, 430, 470, 630].map(x => rivet(x, 223)).join('')}
        <path d="M282 176h136q12 0 12 12v116q0 62 -80 84q-80 -22 -80 -84v-116q0 -12 12 -12z" fill="${plate.paint}" stroke="${brass.dark}" stroke-width="4"/>
        <path d="M290 188h120v112q0 50 -60 70q-60 -20 -60 -70z" fill="none" stroke="${brass.dark}" stroke-opacity="0.4" stroke-width="3"/>
        <circle cx="350" cy="262" r="21" fill="#1B1208"/><path d="M341 270h18l9 52h-36z" fill="#1B1208"/>
        ${[[292, 198], [408, 198], [350, 366]].map(([x, y]) => rivet(x, y, brass.deep)).join('')}`, 2);
    // This is an SVG of its own, so the gradients have to be written into it again. The one of the
    // lock plate is left out because the open chest shows no lock. Same size and detail as the
    // closed one, which gives 1400 by 1120 pixels for both.
    draw('ChestOpen', width, height, `${wood.svg}${lid.svg}${band.svg}${ground.svg}${openChest({ wood, lid, band, ground, rivet })}`, 2);
}

/** The same chest when the word was right: the lid stands up, and what is inside shines. */
function openChest({ wood, lid, band, ground, rivet }) {
    const inside = gradient([[0, '#3B2015'], [1, '#20110d']]);
    const glow = radial([[0, '#FFF3CC', 0.95], [0.4, '#FFD27A', 0.55], [1, '#FFB84A', 0]]);
    // The lid and the dark opening come first, then the light, then the front of the box. The
    // large glow reaches down to y 380, but the front starts at 228 and covers its lower part, so
    // the light appears to rise out of the chest. Grooves, band and lower rivets repeat the closed
    // chest; a change there belongs here too.
    return `${inside.svg}${glow.svg}<ellipse cx="350" cy="492" rx="345" ry="50" fill="${ground.paint}"/>
        <path d="M74 208q-20 -130 34 -176q242 -34 484 0q54 46 34 176z" fill="${lid.paint}"/><path d="M96 206q-14 -106 28 -150q226 -28 452 0q42 44 28 150z" fill="${inside.paint}"/>
        <path d="M62 208h576v40h-576z" fill="#160b08"/><ellipse cx="350" cy="190" rx="330" ry="190" fill="${glow.paint}"/><ellipse cx="350" cy="216" rx="250" ry="60" fill="${glow.paint}"/>
        <path d="M62 228h576l-14 242q-1 16 -18 16h-512q-17 0 -18 -16z" fill="${wood.paint}"/>${times(3, i => `<path d="M${66 + 4 * i} ${290 + 64 * i}h${568 - 8 * i}" stroke="#2F1811" stroke-opacity="0.55" stroke-width="4"/>`)}
        ${[128, 510].map(x => `<path d="M${x} 230h62v250h-62z" fill="${band.paint}"/>${[290, 380, 450].map(y => rivet(x + 31, y)).join('')}`).join('')}
        <rect x="46" y="222" width="608" height="30" rx="8" fill="${band.paint}"/>${[70, 230, 270, 430, 470, 630].map(x => rivet(x, 237)).join('')}`;
}

/** White, to be tinted: rings of 560 across, the hand that runs along them, and the flash of a hit. */
function rings() {
    const [side, middle] = [600, 300];
    // The radius runs to the middle of the stroke. Track (264 and half of 32) and Circle (277 and
    // half of 6) therefore both end at 280, which gives the 560 across and leaves a margin of 20
    // in the picture of 600.
    const ring = (radius, stroke) => `<circle cx="${middle}" cy="${middle}" r="${radius}" fill="none" stroke="#fff" stroke-width="${stroke}"/>`;
    draw('Track', side, side, ring(264, 32), 1.5, { white: true });
    draw('Circle', side, side, ring(277, 6), 1.5, { white: true });

    const spark = radial([[0, '#fff'], [0.22, '#fff'], [0.34, '#fff', 0.5], [1, '#fff', 0]]);
    draw('Spark', 120, 120, `${spark.svg}<circle cx="60" cy="60" r="60" fill="${spark.paint}"/>`, scale, { white: true });

    // Fixed to the coordinates of the picture. With the usual units each wedge would get a
    // gradient fitted to its own bounding box, and the light would no longer start in the middle.
    // The turns are about the same point, 300 300, so they leave the centre in place.
    const ray = radial([[0, '#fff', 0.95], [0.35, '#fff', 0.6], [1, '#fff', 0]], { cx: 300, cy: 300, r: 300, units: 'userSpaceOnUse' });
    // Twelve wedges, 30 degrees apart, each with its tip in the middle and its wide end at the
    // top, by turns 96 and 60 across. The corners of the wide ends lie beyond the radius of 300,
    // where the gradient has faded out, so the flat ends do not show.
    draw('Rays', side, side, `${ray.svg}<circle cx="300" cy="300" r="300" fill="${ray.paint}" fill-opacity="0.45"/>
        ${times(12, i => `<path d="M300 300l${i % 2 ? 30 : 48} -300h${i % 2 ? -60 : -96}z" fill="${ray.paint}" transform="rotate(${30 * i} 300 300)"/>`)}`, 1.5, { white: true });

    const flash = radial([[0, '#fff', 0.9], [0.18, '#fff', 0.55], [0.55, '#fff', 0.12], [1, '#fff', 0]]);
    // The ring ends at 87.5 from the middle (84 and half of 7). The strokes run from 96 to 122, or
    // 92 to 126 with their round caps, so they clear the ring and stay inside the 130. The extra
    // 22.5 degrees keep them off the horizontal and the vertical.
    draw('Flash', 260, 260, `${flash.svg}<circle cx="130" cy="130" r="130" fill="${flash.paint}"/>
        <circle cx="130" cy="130" r="84" fill="none" stroke="#fff" stroke-width="7"/>
        ${times(8, i => `<path d="M130 34v-26" stroke="#fff" stroke-width="8" stroke-linecap="round" transform="rotate(${45 * i + 22.5} 130 130)"/>`)}`, 2, { white: true });
}

/**
 * Width and height are units of the drawing; detail turns them into pixels, while the viewBox
 * keeps the units. Options come after detail, so a caller that wants white has to name the detail
 * as well, as Spark does with scale. They are spread last and would override the computed size.
 */
function draw(name, width, height, content, detail = scale, options = {}) {
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${content}</svg>`;
    paint(`${folder}/${name}.png`, svg, { width: width * detail, height: height * detail, ...options });
}
