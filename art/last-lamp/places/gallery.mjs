// The gallery round the lamp: a rail, a great deal of air, and Farrow across the bay.
import { blur, dice, gradient, mix, radial, smooth, times } from '../../lib/draw.mjs';
import { clouds, hours, sky, stars, view } from '../../scenery/coast.mjs';

const right = view.x + view.width;
const bottom = view.y + view.height;
const shore = 520;                              // the far water line, lower than the eye
/**
 * Comes to 292, the distance the coast drawings must move up for their horizon to land on shore.
 */
const lift = 812 - shore;                       // the coast's horizon is drawn at 812

/** Chiyo's window; the signal is laid over this place. */
export const window = [452, 488];

/**
 * The group moves up by lift, so what the coast draws at y 812 appears at 520, where bay and
 * farrow meet.
 */
export function far(hour) {
    return `<g transform="translate(0 ${-lift})">${sky(hour)}${stars(hour)}</g>`;
}

/**
 * Moves up by only 252, so the clouds sit 40 units lower against the sky than they would inside
 * far.
 */
export function drift(hour) {
    return `<g transform="translate(0 ${-lift + 40})">${clouds(hour, 9, { from: 250, to: 640 })}</g>`;
}

/**
 * Ridge points as x and y, where a smaller y is higher ground; the summit is 322 at x 400. They
 * must stay in ascending x, because height searches them from left to right.
 */
const hill = [[view.x - 40, 470], [-700, 452], [-420, 466], [-180, 440], [40, 396], [220, 342], [400, 322], [560, 336], [740, 384], [960, 430], [1200, 446], [1480, 428], [right + 40, 452]];

/**
 * Gives the ridge's y at x by straight interpolation between two neighbouring hill points. For x
 * 310 the neighbours are 220 and 400, so the result is 342 - 20 * 90 / 180 = 332. The drawn
 * outline goes through smooth, so it may differ slightly from this. Callers here stay between -486
 * and 1314, well inside the points.
 */
function height(x) {
    const i = Math.max(1, hill.findIndex(point => x < point[0]));
    const [a, b] = [hill[i - 1], hill[i]];
    return a[1] + (b[1] - a[1]) * (x - a[0]) / (b[0] - a[0]);
}

/** The houses that stand empty, the far ones first. */
const houses = (() => {
    // The list is built once, when the module loads, and farrow and remembered both read it, so
    // the lights fall on the very houses that were drawn.
    const roll = dice(41);
    // The result of times is handled as one string, so each place ends in a space and the whole is
    // trimmed, split and turned back into numbers.
    const places = times(90, () => {
        // Adding two rolls and subtracting 1 favours the middle, so houses crowd around x 414 and
        // thin out towards the sides.
        const x = 414 + (roll() + roll() - 1) * 420;
        const top = height(x) + 26;
        // The exponent below 1 pushes houses down towards the water: a roll of 0.5 becomes about
        // 0.57. At x 400, where top is 348, that gives y of about 439; the lowest possible foot is
        // 506, 14 above the shore.
        return `${x.toFixed(1)},${(top + (shore - 14 - top) * roll(0.05, 1) ** 0.8).toFixed(1)} `;
    }).trim().split(' ').map(place => place.split(',').map(Number));
    // Keeps a clearing of 46 around the inhabited house. A place must also lie more than 21 from
    // every earlier candidate, including those already rejected. Vertical distance counts 1.4
    // times, so houses one above the other need just over 15.
    const apart = places.filter(([x, y], i) => Math.hypot(x - window[0] + 10, y - window[1]) > 46 && places.slice(0, i).every(([a, b]) => Math.hypot(x - a, 1.4 * (y - b)) > 21));
    // Cutting to at most forty comes before sorting, so the choice follows the order of the rolls
    // and not the height on the hill. Sorting by y then lets nearer houses overlap farther ones.
    return apart.slice(0, 40).sort((a, b) => a[1] - b[1]).map(([x, y]) => {
        // A foot at y 425 gives near 0.5, hence a house 24.5 wide with walls 17.5 high.
        const near = (y - 330) / (shore - 330);
        return { x, y, near, w: 17 + 15 * near, h: 12 + 11 * near };
    });
})();

/** Forty-one houses on a hill. One still has somebody in it. */
export function farrow(hour) {
    const roll = dice(43);
    // The second ridge is shifted 160 to the right and raised by 16 to 52, which is why its
    // outline is closed at right + 200.
    const back = hill.map(([x, y]) => [x + 160, y - 34 + 18 * Math.sin(x / 170)]);
    const land = gradient([[0, mix(hour.hills[1], hour.rim, 0.18)], [1, hour.hills[2]]], { y1: 320, y2: shore, units: 'userSpaceOnUse' });
    // The origin is the left foot of the house, so up is negative; the gable peaks at 1.75 times
    // the wall height, and the eaves overhang by 2 on each side.
    const house = ({ x, y, near, w, h }) => {
        const wall = mix(hour.wall[2], hour.hills[2], 0.45 - 0.15 * near);
        return `<g transform="translate(${x} ${y})"><path d="M0 0V${-h}L${w / 2} ${(-h * 1.75).toFixed(1)}L${w} ${-h}V0Z" fill="${wall}"/><path d="M${w / 2} ${(-h * 1.75).toFixed(1)}L${w} ${-h}V0H${w * 0.62}V${-h * 1.2}Z" fill="${hour.rock[2]}" opacity="0.45"/><path d="M-2 ${-h + 1}L${w / 2} ${(-h * 1.9).toFixed(1)}L${w + 2} ${-h + 1}" fill="none" stroke="${mix(hour.roof[0], hour.hills[1], 0.3)}" stroke-width="${3 + near}"/>${panes(w, h, hour.rock[2])}</g>`;
    };
    const trees = times(60, () => {
        const x = 414 + (roll() + roll() - 1) * 900;
        return `<ellipse cx="${x.toFixed(0)}" cy="${(height(x) + roll(4, 50)).toFixed(0)}" rx="${roll(6, 13).toFixed(1)}" ry="${roll(8, 15).toFixed(1)}" fill="${mix(hour.hills[2], hour.rock[2], roll(0.2, 0.8))}"/>`;
    });
    // The posts reach 13 below the shore line, so painting bay after farrow would cover them.
    const quay = `<rect x="170" y="${shore - 9}" width="500" height="12" fill="${mix(hour.rock[0], hour.rim, 0.2)}"/>${times(14, i => `<rect x="${180 + 36 * i}" y="${shore}" width="5" height="13" fill="${hour.rock[2]}"/>`)}`;
    const [wx, wy] = window;
    // The dark pane lands at window x - 8 and y - 7 and measures 17 by 16, exactly the rectangle
    // that lit paints over it. Change the two together.
    const home = `<g transform="translate(${wx - 20} ${wy + 23})"><path d="M0 0V-33L24 -58L48 -33V0Z" fill="${mix(hour.wall[2], '#ffe0b0', 0.2)}"/><path d="M-5 -31L24 -62L53 -31" fill="none" stroke="${hour.roof[0]}" stroke-width="7"/><rect x="12" y="-30" width="17" height="16" fill="#141830"/><rect x="6" y="-31" width="5" height="18" fill="#3f78b5"/><rect x="30" y="-31" width="5" height="18" fill="#3f78b5"/></g>`;
    return `${land.svg}<path d="${smooth(back)}L${right + 200} ${shore}L${view.x - 40} ${shore}Z" fill="${hour.hills[0]}"/>
        <path d="${smooth(hill)}L${right + 40} ${shore + 2}L${view.x - 40} ${shore + 2}Z" fill="${land.paint}"/>${trees}${houses.map(house).join('')}${quay}${home}`;
}

/**
 * Places two panes by proportion, so the same call with another colour covers them exactly;
 * remembered depends on this to light what farrow drew dark.
 */
function panes(w, h, colour) {
    return [0.2, 0.58].map(at => `<rect x="${(w * at).toFixed(1)}" y="${(-h * 0.75).toFixed(1)}" width="${(w * 0.22).toFixed(1)}" height="${(h * 0.36).toFixed(1)}" fill="${colour}"/>`).join('');
}

/** The other forty, as they were when somebody lived there; or each of them that is next in a round of several. */
export function remembered(round = 0, rounds = 1) {
    const warm = radial([[0, '#ffe6a8', 0.8], [0.3, '#ffc36a', 0.32], [1, '#ffc36a', 0]]);
    // Each house belongs to exactly one round, and neighbours in the list are scattered by the
    // factor 7. With forty houses and four rounds, round 1 takes indexes 3, 7, 11 and so on: 3 * 7
    // = 21, and 21 % 4 = 1. The defaults select all; a round outside 0 to rounds - 1 selects none.
    return warm.svg + houses.filter((_, i) => (i * 7) % houses.length % rounds === round).map(({ x, y, w, h }) => `<g transform="translate(${x} ${y})"><circle cx="${w / 2}" cy="${-h * 0.55}" r="${1.5 * w}" fill="${warm.paint}"/>${panes(w, h, '#fff0bd')}</g>`).join('');
}

/** The one window with a light in it, and its track on the water. */
export function lit() {
    const [x, y] = window;
    const shine = radial([[0, '#fff3c8', 1], [0.14, '#ffd98c', 0.8], [0.4, '#ffb560', 0.25], [1, '#ffb560', 0]]);
    const roll = dice(4);
    // The cross bars run through the middle of the pane, at x + 0.5 and y + 1. Below, 26 streaks
    // spread and fade with distance from the shore: opacity falls from 0.80 to 0.06, since
    // dividing by 27 keeps the last one above zero.
    return `${shine.svg}<circle cx="${x}" cy="${y}" r="66" fill="${shine.paint}"/><rect x="${x - 8}" y="${y - 7}" width="17" height="16" fill="#fff2c0"/><path d="M${x + 0.5} ${y - 7}v16M${x - 8} ${y + 1}h17" stroke="#8a5a3c" stroke-width="2"/>
        ${times(26, i => `<ellipse cx="${(x + roll(-1, 1) * (3 + i * 0.7)).toFixed(1)}" cy="${shore + 8 + i * 8}" rx="${(5 + i * 0.6).toFixed(1)}" ry="1.7" fill="#ffd48a" opacity="${(0.8 * (1 - i / 27)).toFixed(2)}"/>`)}`;
}

/** The bay from above: long swell, small with distance. */
export function bay(hour) {
    const roll = dice(19);
    const water = gradient([[0, hour.sea[0][1]], [0.05, hour.sea[1][1]], [0.3, hour.sea[2][1]], [1, hour.sea[3][1]]], { y1: shore, y2: bottom, units: 'userSpaceOnUse' });
    const marks = times(900, () => {
        // The power crowds the marks towards the far shore: a roll of 0.5 becomes about 0.35.
        const near = roll() ** 1.5;
        const y = shore + 3 + near * (bottom - shore);
        // This is half the length of a mark; it ranges from 3.2 to 12 at the shore and from 19 to
        // 72 at the bottom edge.
        const long = roll(8, 30) * (0.4 + 2 * near);
        const moon = Math.abs(roll(view.x, right));
        const x = roll() < 0.4 ? 190 + (roll() + roll() - 1) * (60 + 260 * near) : moon === 0 ? 0 : roll(view.x, right);
        // The glinting path is centred on x 190 and widens from 60 to 300 on each side as it comes
        // nearer; about three in ten marks inside it stay dull.
        const bright = Math.abs(x - 190) < 60 + 240 * near && roll() < 0.7;
        // Two opposite curves close into a thin lens, about 1 unit thick at the shore and 5 at the
        // near edge.
        return `<path d="M${(x - long).toFixed(1)} ${y.toFixed(1)}q${long.toFixed(1)} ${(-1 - 4 * near).toFixed(1)} ${(2 * long).toFixed(1)} 0q${(-long).toFixed(1)} ${(1 + 4 * near).toFixed(1)} ${(-2 * long).toFixed(1)} 0Z" fill="${bright ? hour.glint : roll() < 0.6 ? hour.rock[2] : hour.glint}" opacity="${(bright ? 0.5 * (1 - 0.7 * near) * (0.2 + hour.sun[1]) : 0.13).toFixed(2)}"/>`;
    });
    return `${water.svg}<rect x="${view.x}" y="${shore}" width="${view.width}" height="${bottom - shore}" fill="${water.paint}"/>${marks}`;
}

/** The iron rail, warm on its upper side when the lamp burns behind us. */
export function rail(hour, warm = 1) {
    const dark = mix(hour.rock[2], '#2a1f3c', 0.5);
    const light = warm ? '#f3b266' : hour.rim;
    // The highlight is 0.24 of the bar but at least 2, so a bar thinner than about 8 would still
    // show one.
    const bar = (y, h) => `<rect x="${view.x}" y="${y}" width="${view.width}" height="${h}" fill="${dark}"/><rect x="${view.x}" y="${y}" width="${view.width}" height="${Math.max(2, h * 0.24)}" fill="${light}" opacity="${warm ? 0.95 : 0.5}"/>`;
    const post = x => `<rect x="${x - 9}" y="912" width="18" height="340" fill="${dark}"/><rect x="${x - 9}" y="912" width="4" height="340" fill="${light}" opacity="0.5"/><circle cx="${x}" cy="904" r="15" fill="${dark}"/><path d="M${x - 11} 898a13 13 0 0 1 22 0" stroke="${light}" stroke-width="4" fill="none"/>`;
    const floor = gradient([[0, mix(dark, light, 0.32)], [0.1, mix(dark, light, 0.14)], [1, '#080a18']], { y1: 1246, y2: bottom, units: 'userSpaceOnUse' });
    // The floor is painted after the posts and covers their feet, which run 6 past its edge at
    // 1246. Board seams start 70 apart and end 130 apart to suggest depth, and the cross lines
    // widen likewise: 1262, 1279, 1304 and onwards.
    return `${floor.svg}${times(46, i => `<rect x="${view.x + 20 + 58 * i}" y="940" width="5" height="306" fill="${dark}"/>`)}
        ${bar(930, 17)}${bar(1080, 9)}${bar(1226, 12)}${times(10, i => post(-876 + 290 * i))}
        <rect x="${view.x}" y="1246" width="${view.width}" height="${bottom - 1246}" fill="${floor.paint}"/>
        ${times(40, i => `<path d="M${414 + (i - 20) * 70} 1246L${414 + (i - 20) * 130} ${bottom}" stroke="#05060f" stroke-width="5" opacity="0.6"/>`)}${times(6, i => `<path d="M${view.x} ${1262 + 13 * i * (1 + i * 0.3)}H${right}" stroke="#05060f" stroke-width="${3 + i}" opacity="0.5"/>`)}`;
}

/** The beam passes over the watchers' heads. */
export function overhead() {
    const ray = gradient([[0, '#ffe9b8', 0.5], [0.3, '#ffcf9c', 0.26], [0.7, '#ffbd98', 0.09], [1, '#ffbd98', 0]], { x1: 900, y1: -110, x2: -760, y2: 230, units: 'userSpaceOnUse' });
    // Two wedges, the narrower inside the wider, make a bright core with a soft border. The outer
    // one grows from 82 high on the right to 270 on the left, while the gradient fades to nothing.
    return `${ray.svg}${blur(12, `<path d="M1340 -262L-960 60V330L1340 -180Z" fill="${ray.paint}"/>`)}${blur(7, `<path d="M1340 -246L-960 130V260L1340 -198Z" fill="${ray.paint}" opacity="0.7"/>`)}`;
}

/** The lamp speaks: its light goes out over our heads to the one window. */
export function answer() {
    const [x, y] = window;
    const ray = gradient([[0, '#fff0c6', 0.85], [0.35, '#ffd9a0', 0.5], [1, '#ffc98f', 0.28]], { y1: -60, y2: y, units: 'userSpaceOnUse' });
    const wash = radial([[0, '#ffe2ae', 0.42], [0.5, '#ffc68f', 0.16], [1, '#ffc68f', 0]], { cx: 414, cy: -80, r: 1150, units: 'userSpaceOnUse' });
    // Both beams narrow to the window's own coordinates, the outer from 948 wide to 52 and the
    // inner from 450 to 20, so they follow if the window is moved.
    return `${ray.svg}${wash.svg}<rect x="${view.x}" y="${view.y}" width="${view.width}" height="${view.height}" fill="${wash.paint}"/>
        ${blur(16, `<path d="M-60 -140H888L${x + 26} ${y}H${x - 26}Z" fill="${ray.paint}"/>`)}${blur(8, `<path d="M190 -140H640L${x + 10} ${y}H${x - 10}Z" fill="${ray.paint}" opacity="0.7"/>`)}`;
}
