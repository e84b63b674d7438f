// The open bay at night in bad weather, seen from a small boat.
import { blur, dice, gradient, mix, radial, smooth, times } from '../../lib/draw.mjs';
import { view } from '../../scenery/coast.mjs';

const right = view.x + view.width;
const bottom = view.y + view.height;

/** Storm clouds pile up over everything. */
export function murk({ seed = 6 } = {}) {
    const roll = dice(seed);
    // The four heaps below share one roll, so a change to the count of one also changes the shapes
    // of those after it.
    const heap = (y, size, colour, lit, count) => times(count, () => {
        const x = roll(view.x, right);
        const r = roll(0.6, 1.3) * size;
        const at = y + roll(-0.35, 0.35) * size;
        // Each cloud is drawn three times, one picture width apart. What hangs over one side comes
        // in again at the other, so the layer can scroll round without a cut edge.
        return [-view.width, 0, view.width].map(shift => `<ellipse cx="${(x + shift).toFixed(0)}" cy="${at.toFixed(0)}" rx="${(r * 1.9).toFixed(0)}" ry="${(r * 0.72).toFixed(0)}" fill="${colour}"/><path d="M${(x + shift - r * 1.5).toFixed(0)} ${(at + r * 0.42).toFixed(0)}q${(r * 1.5).toFixed(0)} ${(r * 0.42).toFixed(0)} ${(r * 3).toFixed(0)} 0" stroke="${lit}" stroke-width="${(r * 0.09).toFixed(1)}" fill="none" opacity="0.35"/>`).join('');
    });
    // The heaps go from low, small and pale to high, large and dark. Later ones lie on top, so the
    // heaviest clouds press down on the rest.
    return `${blur(9, heap(400, 62, '#2d3a59', '#7b8fb8', 26))}${blur(8, heap(250, 100, '#202b49', '#62769f', 24))}${blur(7, heap(80, 150, '#141c36', '#465780', 22))}${blur(8, heap(-60, 190, '#0b1126', '#2e3c62', 18))}`;
}

/** One ridge of swell with foam on its back; each is its own layer, so that they can heave apart. */
export function ridge(y, { seed, height, colour, deep, foam, density = 1 }) {
    const roll = dice(seed);
    // A whole number of waves over the width: the layer can drift round without a seam.
    const wave = x => {
        const t = 2 * Math.PI * (x - view.x) / view.width;
        // The three weights add up to 1, so a wave stays within height above or below y.
        return height * (0.6 * Math.sin(7 * density * t + seed) + 0.28 * Math.sin(16 * density * t + 2 * seed) + 0.12 * Math.sin(37 * density * t + 3 * seed));
    };
    const crest = [];
    // The crest begins 60 before the view and ends 60 after it, which keeps the ends of the foam
    // line out of sight.
    for (let x = view.x - 60; x <= right + 60; x += 15) {
        const w = wave(x);
        // Crests are raised and troughs made shallower: w = 20 moves the point 24 up and 5 to the
        // left, w = -20 moves it only 16 down and 5 to the right. The shift sideways makes the
        // waves lean.
        crest.push([x - 0.25 * w, y - w - 0.2 * Math.abs(w)]);
    }
    const body = gradient([[0, colour], [0.25, mix(colour, deep, 0.55)], [1, deep]], { y1: y - height, y2: y + 2.4 * height + 50, units: 'userSpaceOnUse' });
    // Foam breaks where a wave is highest and slides down its near side.
    const caps = crest.map((_, i) => i).filter(i => i > 4 && i < crest.length - 6 && crest[i][1] < crest[i - 1][1] && crest[i][1] <= crest[i + 1][1] && y - crest[i][1] > height * 0.3).map(i => {
        // The run takes one to three points before the crest and one to three after it, as the end
        // of a slice is left out.
        const run = crest.slice(i - Math.floor(roll(1, 4)), i + Math.floor(roll(2, 5)));
        // The lower edge is the same run pushed down by part of a sine arch: little at the ends,
        // most in the middle. It is reversed so that the outline can come back from right to left.
        const under = run.map(([x, yy], k) => [x + height * 0.12, yy + (2 + height * roll(0.14, 0.3)) * Math.sin(Math.PI * (k + 0.3) / run.length)]).reverse();
        // The second curve must not start a new shape, so its M becomes an L and the two edges
        // close into one patch.
        return `<path d="${smooth(run)}${smooth(under).replace('M', 'L')}Z" fill="${foam}" opacity="${roll(0.45, 0.9).toFixed(2)}"/>`;
    }).join('');
    // More density means more streaks, but line 'long' divides by it too: 220 streaks of half the
    // length at density 2, against 110 at 1. The water is covered about equally. These rolls come
    // after those for the caps, though the streaks are painted beneath them.
    const streaks = times(Math.round(110 * density), () => {
        const x = roll(view.x, right);
        // Measured from the wave at the same x, so the streaks follow the swell and begin at least
        // 10 below its surface.
        const at = y - wave(x) + roll(0.3, 3.2) * height + 10;
        const long = roll(16, 60) / density;
        return `<path d="M${(x - long).toFixed(0)} ${at.toFixed(0)}q${long.toFixed(0)} ${(-height * 0.22).toFixed(1)} ${(2 * long).toFixed(0)} ${(height * 0.06).toFixed(1)}" stroke="${foam}" stroke-width="${(1 + height * 0.05).toFixed(1)}" stroke-linecap="round" fill="none" opacity="${roll(0.07, 0.26).toFixed(2)}"/>`;
    });
    // The crest is used twice: closed far below the picture to fill the water, and left open for
    // the thin line of foam, which would otherwise run down the sides.
    return `${body.svg}<path d="${smooth(crest)}L${right + 60} ${bottom + 40}L${view.x - 60} ${bottom + 40}Z" fill="${body.paint}"/><path d="${smooth(crest)}" fill="none" stroke="${foam}" stroke-width="2" opacity="0.35"/>${streaks}${caps}`;
}

/** The headland far away, with its lamp electric, of oil, or out. */
export function headlandFar(lamp) {
    const [x, y] = [604, 560];
    // Radius, strength and colour of the light. With 'off' the radius is 0 and the circle isn't
    // drawn at all. A name outside these three gives undefined, and the next step throws.
    const glow = { on: [250, 1, '#ffe0a0'], oil: [120, 0.85, '#ffb35c'], off: [0, 0, '#000000'] }[lamp];
    const light = radial([[0, '#fffbe6', glow[1]], [0.06, glow[2], 0.85 * glow[1]], [0.3, glow[2], 0.25 * glow[1]], [1, glow[2], 0]]);
    // The ray is clear again after 1100, while its wedge goes on to 1500, so the straight end of
    // the wedge can't be seen.
    const ray = gradient([[0, '#ffefc4', 0.75], [0.2, '#ffdca8', 0.3], [1, '#ffcfa0', 0]], { x1: x, x2: x - 1100, y2: 0, units: 'userSpaceOnUse' });
    const tower = gradient([[0, '#8d9abb'], [0.5, '#5d688c'], [1, '#2a3252']], { x2: 1, y2: 0 });
    const pane = lamp === 'off' ? '#2a3558' : '#fff3c4';
    // The glow is centred 167 above y, in the middle of the lamp's pane. The light on the water is
    // sixteen thin ellipses, swaying by a sine, that widen from 7 to 22 and fade from 0.6 to 0.07
    // on their way towards us.
    return `${light.svg}${ray.svg}${tower.svg}
        <path d="M430 ${y + 16}C470 ${y + 4} 500 ${y - 30} 560 ${y - 38}C640 ${y - 46} 720 ${y - 40} 860 ${y - 58}C1100 ${y - 80} 1400 ${y - 74} ${right + 40} ${y - 96}V${y + 60}H420Z" fill="#111930"/>
        <path d="M470 ${y + 2}C500 ${y - 30} 540 ${y - 38} 640 ${y - 42}" stroke="#55658c" stroke-width="3" fill="none" opacity="0.7"/>
        <path d="M${x - 17} ${y - 40}L${x - 11} ${y - 154}H${x + 11}L${x + 17} ${y - 40}Z" fill="${tower.paint}"/><path d="M${x - 15.6} ${y - 66}L${x - 14} ${y - 92}H${x + 14}L${x + 15.6} ${y - 66}ZM${x - 12.6} ${y - 118}L${x - 11.4} ${y - 142}H${x + 11.4}L${x + 12.6} ${y - 118}Z" fill="#6e3b50"/>
        <rect x="${x - 16}" y="${y - 158}" width="32" height="4" fill="#1b2140"/><rect x="${x - 8}" y="${y - 176}" width="16" height="18" fill="${pane}"/><path d="M${x - 11} ${y - 176}Q${x} ${y - 196} ${x + 11} ${y - 176}Z" fill="#1b2140"/>
        ${lamp === 'on' ? blur(5, `<path d="M${x} ${y - 168}L${x - 1500} ${y - 290}V${y - 90}Z" fill="${ray.paint}"/>`) : ''}
        <circle cx="${x}" cy="${y - 167}" r="${glow[0]}" fill="${light.paint}"/>
        ${lamp === 'off' ? '' : times(16, i => `<ellipse cx="${x + 9 * Math.sin(i * 2.2)}" cy="${y + 26 + 9 * i}" rx="${7 + i}" ry="2" fill="${glow[2]}" opacity="${(0.6 * (1 - i / 17)).toFixed(2)}"/>`)}`;
}

/** Our own boat from within: two sides that meet at the stern, a thwart, a coil of rope and a lantern. */
export function gunwale() {
    const plank = gradient([[0, '#9c6a4c'], [0.2, '#6b4440'], [1, '#1d152b']], { y1: 1040, y2: bottom, units: 'userSpaceOnUse' });
    const inside = gradient([[0, '#4a3038'], [1, '#100c1c']], { y1: 1130, y2: bottom, units: 'userSpaceOnUse' });
    const warm = radial([[0, '#ffe3a4', 0.95], [0.14, '#ffc065', 0.5], [0.5, '#ff9a4c', 0.14], [1, '#ff9a4c', 0]]);
    // The outer hull is filled first and the inside laid over it, which leaves the gunwale as the
    // rim between them. The same curves are then stroked open, so no line crosses the foot. Hull,
    // planks and thwart mirror round x = 414; each pair of ends adds up to 828.
    return `${plank.svg}${inside.svg}${warm.svg}
        <path d="M-260 ${bottom + 40}C-200 1250 -20 1080 414 1066C848 1080 1028 1250 1088 ${bottom + 40}Z" fill="${plank.paint}"/>
        <path d="M-190 ${bottom + 40}C-120 1290 60 1128 414 1116C768 1128 948 1290 1018 ${bottom + 40}Z" fill="${inside.paint}"/>
        <path d="M-260 ${bottom + 40}C-200 1250 -20 1080 414 1066C848 1080 1028 1250 1088 ${bottom + 40}" fill="none" stroke="#e0a878" stroke-width="5" opacity="0.8"/>
        <path d="M-190 ${bottom + 40}C-120 1290 60 1128 414 1116C768 1128 948 1290 1018 ${bottom + 40}" fill="none" stroke="#0d0a18" stroke-width="6" opacity="0.7"/>
        ${times(4, i => `<path d="M${-130 + 50 * i} ${bottom + 40}C${-60 + 54 * i} ${1330 + 42 * i} ${110 + 40 * i} ${1190 + 50 * i} 414 ${1178 + 52 * i}C${718 - 40 * i} ${1190 + 50 * i} ${888 - 54 * i} ${1330 + 42 * i} ${958 - 50 * i} ${bottom + 40}" fill="none" stroke="#0d0a18" stroke-width="4" opacity="0.5"/>`)}
        <path d="M60 1286Q414 1256 768 1286L790 1344Q414 1310 38 1344Z" fill="#7a4f44"/><path d="M60 1286Q414 1256 768 1286" stroke="#d89b6c" stroke-width="4" fill="none"/>
        <g transform="translate(700 1262)"><circle r="250" cy="-40" fill="${warm.paint}"/><path d="M-26 0H26L20 -66H-20Z" fill="#ffe9ae"/><path d="M-30 0H30V10H-30ZM-24 -66H24L10 -86H-10Z" fill="#2a1c30"/><path d="M-26 0L-20 -66M26 0L20 -66M0 0V-66" stroke="#2a1c30" stroke-width="5"/><path d="M-16 -84C-16 -116 16 -116 16 -84" stroke="#2a1c30" stroke-width="5" fill="none"/></g>`;
}

/** Fog in banks that drift without an end. */
export function fog({ seed = 12, count = 46, from = 420, to = 1180, thick = 1 } = {}) {
    const roll = dice(seed);
    // Three gradients are shared by all the banks; a bank picks one of them instead of bringing
    // its own.
    const banks = ['#b4c0dc', '#c6d0e6', '#d6deee'].map(colour => radial([[0, colour, 0.9], [0.45, colour, 0.62], [0.75, colour, 0.2], [1, colour, 0]]));
    return banks.map(bank => bank.svg).join('') + times(count, () => {
        // The mean of two rolls gathers the banks round the middle of the range, 800 with the
        // defaults, and leaves its edges thin.
        const [x, y] = [roll(view.x, right), from + (to - from) * (roll() + roll()) / 2];
        // The upper bound of 2.99 keeps the index at 0, 1 or 2, even if the roll lands on the
        // bound itself.
        const [wide, high, bank] = [roll(330, 760), roll(80, 200), banks[Math.floor(roll(0, 2.99))]];
        // thick scales the opacity: 0.45 gives about 0.23 to 0.41, where 1 gives 0.5 to 0.9.
        const strength = (thick * roll(0.5, 0.9)).toFixed(2);
        // As in murk, copies one width to either side let a bank that leaves at one edge return at
        // the other.
        return [-view.width, 0, view.width].map(shift => `<ellipse cx="${(x + shift).toFixed(0)}" cy="${y.toFixed(0)}" rx="${wide.toFixed(0)}" ry="${high.toFixed(0)}" fill="${bank.paint}" opacity="${strength}"/>`).join('');
    });
}

/** Rain in a tile that repeats on both sides, drawn white to be faded. */
export function rain({ seed = 2, count = 240, size = 512, long = 70 } = {}) {
    const roll = dice(seed);
    // Nine copies, one for the tile and one for each neighbour, corners included. A drop that
    // crosses an edge thus goes on at the opposite one. One ring of neighbours is enough as long
    // as long stays below size.
    const drop = (x, y, l, o) => [[0, 0], [size, 0], [-size, 0], [0, size], [0, -size], [size, size], [-size, -size], [size, -size], [-size, size]]
        .map(([dx, dy]) => `<path d="M${(x + dx).toFixed(1)} ${(y + dy).toFixed(1)}l${(-l * 0.2).toFixed(1)} ${l.toFixed(1)}" stroke="#dfeaff" stroke-width="1.7" stroke-linecap="round" opacity="${(0.62 * o).toFixed(2)}"/>`).join('');
    // Each drop costs nine paths, so a count of 90 writes 810 of them. Lengths run from 0.4 to 1
    // times long.
    return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}">${times(count, () => drop(roll(0, size), roll(0, size), roll(0.4, 1) * long, roll(0.12, 0.6)))}</svg>`;
}
