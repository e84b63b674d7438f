// The coast of Quillhaven in the coordinates of the reference screen, (0, 0) to (828, 1472), with room around it.
import { blur, clip, dice, gradient, mask, mix, radial, smooth, times } from '../lib/draw.mjs';

/**
 * Spans x from -906 to 1734 and y from -44 to 1516, so its middle, 414, is the middle of the 828
 * wide reference screen. The width is also the distance at which clouds() repeats its banks: a
 * layer cut to this area joins up with itself.
 */
export const view = { x: -906, y: -44, width: 2640, height: 1560 };

/** What pictures keep of it: the broadest screen, with a margin for a camera that moves. */
export const shown = { ...view, x: -236, width: 1300 };
/**
 * The y where the air ends and the water begins. Since y grows downwards, hills() subtracts from
 * it and sea() adds to it.
 */
export const horizon = 812;
const right = view.x + view.width;
/**
 * 1516, which leaves 704 units of water below the horizon.
 */
const bottom = view.y + view.height;

/** What the light does at each time of the story. */
export const hours = {
    dusk: {
        sky: [[0, '#141b38'], [0.28, '#232c58'], [0.5, '#43447c'], [0.68, '#75578a'], [0.82, '#b26a84'], [0.93, '#e58f7c'], [1, '#f8bd8b']],
        sun: ['#ffd9a0', 0.75], sunAt: 190,
        cloud: ['#4d4a80', '#c77a86', '#ffc595'], cloudiness: 0.85,
        stars: 0.75,
        hills: ['#7c5c8c', '#584a7c', '#3d3a66'],
        sea: [[0, '#eea384'], [0.05, '#c47b86'], [0.17, '#77608f'], [0.42, '#3f4477'], [1, '#161d3c']],
        glint: '#ffd8ae',
        rock: ['#3a3760', '#24254a', '#151a38'], rim: '#c98593',
        wall: ['#ffeadb', '#dcc0c8', '#8f83ab'], band: ['#e0675f', '#b64a5c', '#713a63'],
        roof: ['#8c4a5e', '#4f2f52'], window: '#ffd27a', grass: '#2c2f56',
    },
    night: {
        sky: [[0, '#0b1130'], [0.35, '#152048'], [0.65, '#263766'], [0.88, '#41588a'], [1, '#5f78a6']],
        sun: ['#cfe0ff', 0.32], sunAt: 190,
        cloud: ['#1b2650', '#33477c', '#7f97c6'], cloudiness: 0.55,
        stars: 1,
        hills: ['#33456f', '#243358', '#182444'],
        sea: [[0, '#5c74a2'], [0.06, '#3f5484'], [0.25, '#24345f'], [1, '#0c1430']],
        glint: '#dbe8ff',
        rock: ['#263056', '#171f40', '#0c132e'], rim: '#7890c4',
        wall: ['#c9d2ea', '#8f9bc0', '#4a5684'], band: ['#a8505c', '#7a3d56', '#42305a'],
        roof: ['#4a3858', '#28233f'], window: '#ffd27a', grass: '#1a2448',
    },
    storm: {
        sky: [[0, '#0a0f22'], [0.35, '#131b35'], [0.65, '#1f2a48'], [0.88, '#33405f'], [1, '#46536f']],
        sun: ['#8ea3c4', 0.12], sunAt: 190,
        cloud: ['#141b33', '#2b3654', '#4a5879'], cloudiness: 1,
        stars: 0,
        hills: ['#35405f', '#26304e', '#1a223d'],
        sea: [[0, '#4b5a78'], [0.06, '#36445f'], [0.25, '#222e49'], [1, '#0b1126']],
        glint: '#9fb3d0',
        rock: ['#1f2746', '#141a33', '#0b1024'], rim: '#5c6d92',
        wall: ['#a5afc6', '#76809f', '#3f4868'], band: ['#8a4a5e', '#643a55', '#352a49'],
        roof: ['#3d3450', '#211f38'], window: '#ffcf74', grass: '#151c37',
    },
    dawn: {
        sky: [[0, '#5a76a8'], [0.3, '#8aa0c6'], [0.55, '#c3b6d0'], [0.75, '#f0c4c0'], [0.9, '#ffdcb4'], [1, '#fff0cc']],
        sun: ['#fff6d8', 1], sunAt: 190,
        cloud: ['#a9a5c8', '#f3bfb9', '#fff0d0'], cloudiness: 0.7,
        stars: 0,
        hills: ['#b9a9c6', '#9189b3', '#6d6d9c'],
        sea: [[0, '#fff0d2'], [0.06, '#f6cdbb'], [0.22, '#b9b0cf'], [0.55, '#7d93c0'], [1, '#4a659a']],
        glint: '#fffbe8',
        rock: ['#6f6a95', '#4d4f7c', '#343a63'], rim: '#ffd2b8',
        wall: ['#fffaf0', '#f2dcd6', '#b3a8c8'], band: ['#ee7466', '#cf5a62', '#8f5278'],
        roof: ['#b3606a', '#74496e'], window: '#ffe9b8', grass: '#5b6b86',
    },
};

/**
 * Gradients come as a pair: svg is the definition, paint the reference to it. The definition has
 * to be put into the output along with the shape that uses the paint.
 */
export function sky(hour) {
    const air = gradient(hour.sky, { y1: view.y, y2: horizon, units: 'userSpaceOnUse' });
    const [colour, strength] = hour.sun;
    // Three stops let the glow fall quickly and then fade out slowly: at dusk the strength is 0.75
    // in the centre, 0.26 at 252 units and 0 at 720.
    const sun = radial([[0, colour, strength], [0.35, colour, 0.35 * strength], [1, colour, 0]], { cx: hour.sunAt, cy: horizon, r: 720, units: 'userSpaceOnUse' });
    // The second rectangle is squashed towards the horizon, which stays in place: 812 * 0.38 + 812
    // * 0.62 = 812. The round glow becomes an ellipse 720 wide and about 274 high to each side of
    // its centre, and the rectangle ends at the horizon, so that none of it falls on the water.
    return `${air.svg}${sun.svg}
        <rect x="${view.x}" y="${view.y}" width="${view.width}" height="${view.height}" fill="${air.paint}"/>
        <g transform="translate(0 ${horizon * 0.62}) scale(1 0.38)"><rect x="${view.x}" y="-1400" width="${view.width}" height="${horizon + 1400}" fill="${sun.paint}"/></g>`;
}

export function stars(hour, seed = 3) {
    // The stars share one sequence of rolls, so an additional call in the loop changes the stars
    // that follow.
    const roll = dice(seed);
    // The powers push the rolls towards 0: a roll of 0.5 gives a height of 0.33 and thus y = 141,
    // so stars gather at the top, and small ones outnumber large ones. The factor (1 - height)
    // lets them fade out by y = 516, well above the horizon.
    return `<g opacity="${hour.stars}">${times(170, () => {
        const [x, height] = [roll(view.x, right), roll() ** 1.6];
        const size = roll() ** 3 * 1.9 + 0.7;
        return `<circle cx="${x.toFixed(1)}" cy="${(view.y + height * 560).toFixed(1)}" r="${size.toFixed(2)}" fill="${roll() < 0.2 ? '#ffe6c0' : '#fff'}" opacity="${((1 - height) * roll(0.4, 1)).toFixed(2)}"/>`;
    })}</g>`;
}

/** Banks of cloud with a flat belly that the low sun lights from beneath, thinner towards the horizon. */
export function clouds(hour, seed = 5, { from = 330, to = 730, count = 17, size = 1 } = {}) {
    // The places of the banks are rolled first, and cloud() then goes on with the same sequence,
    // so another count changes the shapes too.
    const roll = dice(seed);
    const banks = [...Array(count)].map((_, i) => {
        // Each bank keeps to its own slot, so they come in order from near to far. With at most
        // 0.9 added, far stays below 1 and near above 0, which cloud() needs for its broken power
        // of near.
        const far = (i + roll(0, 0.9)) / count;
        // Steps of 0.382 of the width, wrapped at 1, keep banks of similar height apart. The power
        // 0.8 crowds them towards the lower end: far = 0.5 gives y = 330 + 400 * 0.574, about 560.
        return { x: view.x + view.width * ((i * 0.382 + roll(0, 0.2)) % 1), y: from + (to - from) * far ** 0.8, near: 1 - far };
    });
    // Drawn again one picture further on each side, so that the layer can scroll without an end.
    const bands = banks.map(bank => cloud(hour, roll, bank, size)).join('');
    // The finished text is repeated, not drawn anew, since new rolls would give other shapes and
    // the edges would not meet. A bank that reaches x = 1800, beyond the right edge, shows its end
    // at -840 through the left copy.
    return `<g opacity="${hour.cloudiness}">${[-1, 0, 1].map(i => `<g transform="translate(${i * view.width} 0)">${bands}</g>`).join('')}</g>`;
}

/**
 * x is the middle of the bank and y its belly; near, from 0 to 1, sets its size, its softness and
 * whether it has a heap at all.
 */
function cloud(hour, roll, { x, y, near }, size) {
    const [top, belly, edge] = hour.cloud;
    const width = roll(260, 520) * (0.6 + 0.55 * near) * size;
    const height = (8 + 62 * near ** 1.3) * roll(0.7, 1.2) * size;
    // The parabola 1 - t * t makes the heap high in the middle and low at its ends, where the
    // radius is held at 5 or more.
    const heap = (wide, tall, lift, count) => times(count, () => {
        const t = roll(-1, 1);
        const rise = (1 - t * t) * roll(0.35, 1);
        const r = Math.max(5, tall * rise * 0.62);
        return `<ellipse cx="${(x + t * wide / 2).toFixed(1)}" cy="${(y - lift - r * 0.55).toFixed(1)}" rx="${(r * roll(1.5, 2.3)).toFixed(1)}" ry="${r.toFixed(1)}"/>`;
    });
    // A flat ellipse on the belly line; wide is its full width, thick only half its height.
    const streak = (wide, thick, dx) => `<ellipse cx="${(x + dx).toFixed(1)}" cy="${y.toFixed(1)}" rx="${(wide / 2).toFixed(1)}" ry="${thick.toFixed(1)}"/>`;
    // Measured in the picture's units, so that the ellipses of a heap share one light from top to
    // belly instead of each having its own.
    const shade = gradient([[0, top, 0.55], [0.5, belly, 0.85], [1, edge, 0.95]], { y1: y - height, y2: y + 5, units: 'userSpaceOnUse' });
    // This is what makes the belly flat: a puff of radius 37 has its centre about 20 above y and
    // would hang 17 below it, but the clip ends 3 below.
    const above = `<rect x="${x - width}" y="${y - 3 * height}" width="${2 * width}" height="${3 * height + 3}"/>`;
    // Far banks, with near up to 0.3, consist of the two bright streaks alone. The blur grows from
    // 1.5 to 4 as a bank comes nearer.
    return blur(1.5 + 2.5 * near, `${shade.svg}
        <g fill="${shade.paint}">${clip(above, near > 0.3 ? heap(width * 0.82, height, 0, 16) : '')}</g>
        <g fill="${edge}" opacity="0.85">${streak(width * 1.16, 1.6 + 3.4 * near, 0)}${streak(width * 0.7, 1.4 + 2 * near, width * 0.3)}</g>`);
}

/** Three ranges of hills, paler the farther they lie, with the lights of villages at their feet. */
export function hills(hour, { seed = 11, lights = 26 } = {}) {
    const roll = dice(seed);
    // Height, waves per unit of x, and phase of each range. The tallest and farthest comes first,
    // because the later ones are drawn over it.
    const ranges = [[70, 0.0021, 0.6], [46, 0.0034, 2.1], [24, 0.006, 4.4]];
    return ranges.map(([height, step, phase], i) => {
        const points = [];
        for (let x = view.x - 40; x <= right + 40; x += 44) {
            // The two waves keep the swell between 0.1 and 1, so the first ridge stands 7 to 70
            // above the horizon, with up to 4 more from the roll.
            const swell = 0.55 + 0.3 * Math.sin(x * step + phase) + 0.15 * Math.sin(x * step * 3.1 + 2 * phase);
            points.push([x, horizon - height * swell - roll(0, 4)]);
        }
        // The second stop draws each range towards the colour of the farthest one; for the first
        // range it changes nothing. The outline runs 3 units under the horizon, so that it
        // overlaps the water instead of just touching it.
        const mist = gradient([[0, hour.hills[i]], [1, mix(hour.hills[i], hour.hills[0], 0.55)]]);
        return `${mist.svg}<path d="${smooth(points)}L${right + 40} ${horizon + 3}L${view.x - 40} ${horizon + 3}Z" fill="${mist.paint}"/>`;
    }).join('') + times(lights, () => {
        // The lights come after the three ranges in the output and therefore lie on top of them, 5
        // to 16 above the horizon.
        const x = roll(view.x, right);
        return `<rect x="${x.toFixed(1)}" y="${(horizon - roll(5, 16)).toFixed(1)}" width="2.6" height="3" fill="${hour.window}" opacity="${roll(0.4, 0.95).toFixed(2)}"/>`;
    });
}

/** Water with the sun's path on it: the glints grow and part as they come nearer. */
export function sea(hour, { seed = 17, lamp = 0 } = {}) {
    const roll = dice(seed);
    const water = gradient(hour.sea, { y1: horizon, y2: bottom, units: 'userSpaceOnUse' });
    const depth = bottom - horizon;
    // A lens around (x, y) whose long is half its length. A quadratic curve reaches half the
    // height of its control point, so long = 20 and thick = 4 give a dash 40 long that rises 2
    // above y and falls 2 below.
    const dash = (x, y, long, thick, colour, opacity) =>
        `<path d="M${(x - long).toFixed(1)} ${y.toFixed(1)}q${long.toFixed(1)} ${(-thick).toFixed(1)} ${(2 * long).toFixed(1)} 0q${(-long).toFixed(1)} ${thick.toFixed(1)} ${(-2 * long).toFixed(1)} 0Z" fill="${colour}" opacity="${opacity.toFixed(2)}"/>`;
    const swell = times(520, () => {
        // Packs the waves towards the horizon as distance would: a roll of 0.5 becomes 0.31, or y
        // = 1032 instead of 1167. The same value then makes near dashes longer and thicker.
        const near = roll() ** 1.7;
        const y = horizon + 3 + near * depth;
        const dark = roll() < 0.55;
        // Dark troughs grow a little stronger towards the eye, from 0.16 to 0.26, while bright
        // crests fade from 0.1 to 0.04, which leaves the near water dark.
        return dash(roll(view.x, right), y, roll(14, 46) * (0.35 + 2.4 * near), 1.1 + 6 * near, dark ? hour.rock[1] : hour.glint, dark ? 0.16 + 0.1 * near : 0.1 * (1 - 0.6 * near));
    });
    const path = times(330, () => {
        const near = roll() ** 1.9;
        const y = horizon + 2 + near * depth * 0.85;
        const spread = 60 + 330 * near;
        // Three rolls added up cluster around their middle, so the glints, scaled to -1 to 1, are
        // dense along the axis of the path and thin at its sides. The spread widens from 60 at the
        // horizon to 390 near the eye.
        const off = (roll() + roll() + roll() - 1.5) / 1.5;
        // The strength of the sun scales the whole path: 0.75 at dusk, but 0.12 in the storm.
        return dash(hour.sunAt + off * spread, y, roll(8, 26) * (0.5 + 1.7 * near), 1.2 + 4.5 * near, hour.glint, (1 - near) ** 1.3 * roll(0.35, 0.9) * hour.sun[1]);
    });
    // The light of the lamp on the water, drifting left as it comes nearer. It rolls last, so that
    // swell and path stay the same with the lamp on or off. A lamp of 0 makes shine the number 0,
    // which the return turns into nothing instead of printing it.
    const shine = lamp && times(90, () => {
        const near = roll() ** 1.4;
        const off = (roll() + roll() - 1) * (18 + 90 * near);
        return dash(690 + off - 130 * near, horizon + 40 + near * depth * 0.6, roll(8, 22) * (0.5 + 1.4 * near), 1.4 + 4 * near, '#ffdf9a', lamp * (1 - near) * roll(0.2, 0.7));
    });
    return `${water.svg}<rect x="${view.x}" y="${horizon}" width="${view.width}" height="${depth}" fill="${water.paint}"/>${swell}${path}${shine || ''}`;
}

/**
 * The back of the headland from the water's edge to beyond the right of the view. The first four
 * points are the steep front; turf and tufts begin at the fifth. The outline goes straight down at
 * x = 1800, so the last point has to keep that x.
 */
const crest = [[452, 1168], [470, 1092], [462, 1030], [492, 972], [516, 916], [556, 884], [610, 864], [668, 855], [760, 852], [850, 848], [960, 832], [1080, 816], [1220, 792], [1400, 784], [1580, 750], [1800, 722]];

/** The headland on the right: a wall of broken stone with grass on its back and surf at its foot. */
export function headland(hour, { seed = 23 } = {}) {
    const roll = dice(seed);
    const [light, middle, dark] = hour.rock;
    // The y of the waterline at x, about 1197 at the left end and 1208 at the right. Outline,
    // reflection and surf all use it, so they move together.
    const shore = x => 1186 + 26 * Math.sin(x * 0.006) + (x - 452) * 0.035;
    // Along the crest to the right, down to the water, then back in 28 steps of 48 to x = 456,
    // from where Z closes the short way to the first point.
    const outline = `${smooth(crest)}L1800 ${shore(1800)}${times(28, i => `L${1800 - 48 * (i + 1)} ${shore(1800 - 48 * (i + 1)).toFixed(0)}`)}Z`;
    const body = gradient([[0, mix(light, hour.rim, 0.18)], [0.35, mix(light, middle, 0.6)], [1, dark]], { y1: 850, y2: 1200, units: 'userSpaceOnUse' });

    // Broken faces of stone: each turns a little more to the evening or away from it.
    const faces = times(9, row => times(46, column => {
        // Odd rows are shifted by about half a column, like bricks, so that the faces form no
        // upright lines.
        const x = 430 + column * 31 + (row % 2) * 15 + roll(-7, 7);
        const y = 872 + row * 42 + roll(-12, 12);
        const [w, h] = [roll(24, 46), roll(34, 62)];
        const lit = roll();
        // Faces with a roll above 0.6 take on the rim light, the others sink towards the dark
        // stone.
        const colour = lit > 0.6 ? mix(light, hour.rim, roll(0.15, 0.5)) : mix(middle, dark, roll(0.2, 1));
        // The opacity falls with the row, to 0.43 of its value in the ninth, so the stone loses
        // detail towards the water. Faces may jut out over the outline, as the return clips them.
        return `<path d="M${x.toFixed(0)} ${y.toFixed(0)}l${(w * roll(0.3, 0.6)).toFixed(0)} ${(-h * 0.3).toFixed(0)} ${(w * 0.5).toFixed(0)} ${(h * roll(0.1, 0.3)).toFixed(0)} ${(-w * roll(0, 0.25)).toFixed(0)} ${(h * 0.6).toFixed(0)} ${(-w * 0.6).toFixed(0)} ${(h * roll(0.05, 0.25)).toFixed(0)}Z" fill="${colour}" opacity="${(roll(0.16, 0.42) * (1 - row / 14)).toFixed(2)}"/>`;
    }));
    // Darkens the foot into the colour of the water. It reads the fourth stop of the sea, so an
    // hour needs at least four there.
    const foot = gradient([[0, dark, 0], [1, mix(dark, hour.sea[3][1], 0.3), 0.9]], { y1: 1060, y2: 1200, units: 'userSpaceOnUse' });
    // A band from 3 above the crest to between 9 and 27 below it. The lower edge runs backwards,
    // and its first M becomes an L, so that both edges make one closed shape instead of two.
    const turf = `${smooth(crest.slice(4).map(([x, y]) => [x, y - 3]))}${smooth(crest.slice(4).map(([x, y], i) => [x, y + 18 + 9 * Math.sin(i * 2.3)]).reverse()).replace('M', 'L')}Z`;
    const meadow = gradient([[0, mix(hour.grass, hour.rim, 0.35)], [1, hour.grass]]);
    const tufts = times(300, () => {
        // The whole part picks a stretch of the crest, the rest a place on it: 5.5 lies halfway
        // between (556, 884) and (610, 864), at (583, 874). The limit of 14.99 keeps the next
        // point within the list.
        const i = roll(4, crest.length - 1.01);
        const [a, b] = [crest[Math.floor(i)], crest[Math.floor(i) + 1]];
        const [x, y] = [a[0] + (b[0] - a[0]) * (i % 1), a[1] + (b[1] - a[1]) * (i % 1) + roll(0, 20)];
        const [lean, tall] = [roll(-6, 8), roll(6, 17)];
        // The blade starts at x - 2.5 and, whatever its lean, ends at x + 2.5, since the second
        // curve goes back by 5 - lean.
        return `<path d="M${(x - 2.5).toFixed(1)} ${(y + 3).toFixed(1)}q${(lean / 2).toFixed(1)} ${(-tall * 0.6).toFixed(1)} ${lean.toFixed(1)} ${(-tall).toFixed(1)}q${(-lean / 3).toFixed(1)} ${(tall * 0.5).toFixed(1)} ${(5 - lean).toFixed(1)} ${tall.toFixed(1)}Z" fill="${mix(hour.grass, hour.rim, roll(0, 0.45))}"/>`;
    });
    // Dark dashes under the waterline that fade to nothing 256 below it. They come before the rock
    // in the output, which covers those that reach into it.
    const reflection = times(420, () => {
        const down = roll() ** 1.5;
        const x = 470 + 130 * down + roll(0, 1250);
        const long = roll(20, 90);
        return `<path d="M${(x - long).toFixed(0)} ${(shore(x) + 6 + 250 * down).toFixed(0)}q${long.toFixed(0)} ${(-3 - 5 * down).toFixed(1)} ${(2 * long).toFixed(0)} 0q${(-long).toFixed(0)} ${(3 + 5 * down).toFixed(1)} ${(-2 * long).toFixed(0)} 0Z" fill="${dark}" opacity="${(0.55 * (1 - down)).toFixed(2)}"/>`;
    });
    // Surf straddles the waterline, from 5 above to 16 below, and is put last so that it lies over
    // the foot of the rock.
    const surf = times(150, () => {
        const x = 436 + roll() ** 1.1 * 1330;
        const y = shore(x) + roll(-5, 16);
        const long = roll(10, 44);
        return `<path d="M${(x - long).toFixed(0)} ${y.toFixed(0)}q${long.toFixed(0)} ${roll(-7, -2).toFixed(1)} ${(2 * long).toFixed(0)} 0q${(-long).toFixed(0)} ${roll(2, 4).toFixed(1)} ${(-2 * long).toFixed(0)} 0Z" fill="${mix(hour.glint, hour.sea[2][1], 0.25)}" opacity="${roll(0.15, 0.55).toFixed(2)}"/>`;
    });
    return `${body.svg}${foot.svg}${meadow.svg}${reflection}
        <path d="${outline}" fill="${body.paint}"/>
        ${clip(`<path d="${outline}"/>`, `${faces}<rect x="400" y="1040" width="1500" height="260" fill="${foot.paint}"/><path d="${smooth(crest)}" fill="none" stroke="${hour.rim}" stroke-width="4" opacity="0.5"/>`)}
        <path d="${turf}" fill="${meadow.paint}"/>${stair(hour)}${tufts}${surf}`;
}

/** A stair cut into the rock leads from the water to the door. */
function stair(hour) {
    const count = 22;
    // Left end, height and width of a step, from t = 0 at the water, (508, 1176) and 62 wide, to t
    // = 1 at the tower, about (707, 870) and 36 wide. The sine bends the way.
    const at = t => [508 + 176 * t - 30 * Math.sin(5.4 * t), 1176 - 306 * t, 62 - 26 * t];
    return times(count, i => {
        const [x, y, wide] = at(i / (count - 1));
        const rise = 13 - 4 * i / count;
        // The dark front comes first, then the lighter tread over its upper edge, 4.5 deep and 3
        // wider on each side at the front.
        return `<path d="M${x.toFixed(1)} ${y.toFixed(1)}h${wide.toFixed(1)}v${rise.toFixed(1)}h${(-wide).toFixed(1)}Z" fill="${mix(hour.rock[1], hour.rock[2], 0.5)}"/><path d="M${x.toFixed(1)} ${y.toFixed(1)}h${wide.toFixed(1)}l3 4.5h${(-wide - 6).toFixed(1)}Z" fill="${mix(hour.rock[0], hour.rim, 0.5)}"/>`;
    });
}

/**
 * (x, y) is the left end of the wall at the ground; up is negative. The wall goes 4 below y, so
 * that it sinks into the turf.
 */
export function cottage(hour, { x = 850, y = 852 } = {}) {
    const [lit, plain, shade] = hour.wall;
    const wall = gradient([[0, plain], [1, shade]], { x2: 1, y2: 0 });
    const roof = gradient([[0, hour.roof[0]], [1, hour.roof[1]]]);
    const glow = radial([[0, hour.window, 0.55], [1, hour.window, 0]], { cx: 0.5, cy: 0.5 });
    // px and py are the upper left corner of the glass. The bars cross in its middle, and the sill
    // stands out by 2 on each side.
    const pane = (px, py, w = 17, h = 21) => `<rect x="${px}" y="${py}" width="${w}" height="${h}" rx="2" fill="${hour.window}"/><path d="M${px + w / 2} ${py}v${h}M${px} ${py + h / 2}h${w}" stroke="${hour.roof[1]}" stroke-width="2"/><rect x="${px - 2}" y="${py + h}" width="${w + 4}" height="3" fill="${lit}"/>`;
    // The glow lies over the wall but under the panes, which therefore keep their full colour.
    return `${wall.svg}${roof.svg}${glow.svg}<g transform="translate(${x} ${y})">
        <path d="M118 -126h20v-34h-22z" fill="${shade}"/><rect x="112" y="-164" width="30" height="7" fill="${hour.roof[1]}"/>
        <rect x="0" y="-66" width="176" height="70" fill="${wall.paint}"/>
        <path d="M-10 -64L24 -120H152L186 -64Z" fill="${roof.paint}"/>
        ${times(5, i => `<path d="M${-6 + 5 * i} ${-70 - 10 * i}H${182 - 6.5 * i}" stroke="${hour.roof[1]}" stroke-width="1.5" opacity="0.5"/>`)}
        <path d="M-10 -64L24 -120H60L30 -64Z" fill="${hour.rim}" opacity="0.22"/>
        <rect x="-10" y="-66" width="196" height="5" fill="${hour.roof[1]}" opacity="0.7"/>
        <circle cx="40" cy="-36" r="52" fill="${glow.paint}"/><circle cx="138" cy="-36" r="44" fill="${glow.paint}"/>
        ${pane(30, -48)}${pane(128, -48)}
        <rect x="76" y="-46" width="25" height="50" rx="3" fill="${hour.band[1]}"/><circle cx="95" cy="-20" r="2" fill="${hour.window}"/>
    </g>`;
}

/** The lighthouse of Quillhaven, its foot at (x, y). */
export function lighthouse(hour, { x = 700, y = 856, lamp = 1 } = {}) {
    // Ties the lamp to its light: 856 - 478 is the gallery at 378, and lantern() centres its halo
    // 66 higher, at 312, where beam() and glow() start. Another height or y needs other values
    // there.
    const height = 478;
    // Gives 76 at the foot, 56 halfway and 50 at the gallery, the half width at which lantern()
    // starts its bracket. The sine draws the sides in below a straight taper.
    const half = t => 76 - 26 * t - 7 * Math.sin(Math.PI * t);        // half the width of the tower, from foot (0) to gallery (1)
    const at = t => -height * t;
    const outline = `M${-half(0)} 0${times(24, i => `L${(-half((i + 1) / 24)).toFixed(1)} ${at((i + 1) / 24).toFixed(1)}`)}${times(25, i => `L${half(1 - i / 24).toFixed(1)} ${at(1 - i / 24).toFixed(1)}`)}Q0 16 ${-half(0)} 0Z`;
    // A painted ring between two heights. Its sides follow half() in eight pieces so that they
    // stay on the edge of the tower, and its upper and lower edges sag, as rings around a round
    // body do.
    const round = (low, high, fill) => {
        const side = (from, to, sign) => times(9, i => `L${(sign * half(from + (to - from) * i / 8)).toFixed(1)} ${at(from + (to - from) * i / 8).toFixed(1)}`);
        return `<path d="M${-half(low)} ${at(low)}${side(low, high, -1)}Q0 ${at(high) + 15} ${half(high)} ${at(high)}${side(high, low, 1)}Q0 ${at(low) + 17} ${-half(low)} ${at(low)}Z" fill="${fill}"/>`;
    };
    const [lit, plain, shade] = hour.wall;
    const [redLit, red, redShade] = hour.band;
    // Wall and bands use the same stretch from -76 to 76 in the tower's units, so the brightest
    // line runs through both at x = -52, on the side of the sun.
    const wall = gradient([[0, plain], [0.16, lit], [0.42, plain], [1, shade]], { x1: -76, x2: 76, y2: 0, units: 'userSpaceOnUse' });
    const band = gradient([[0, red], [0.16, redLit], [0.45, red], [1, redShade]], { x1: -76, x2: 76, y2: 0, units: 'userSpaceOnUse' });
    const ground = gradient([[0, hour.rock[1], 0], [1, hour.rock[1], 0.55]], { y1: -130, y2: 0, units: 'userSpaceOnUse' });
    const warmth = gradient([[0, '#ffc76a', 0.75 * lamp], [1, '#ffc76a', 0]], { y1: -height, y2: -height + 120, units: 'userSpaceOnUse' });
    const stone = times(60, i => {
        // A sequence for each stone, so that another number of stones leaves the first ones where
        // they are.
        const roll = dice(i + 40);
        const t = roll(0.02, 0.97);
        const px = roll(-0.85, 0.85) * half(t);
        return `<path d="M${px.toFixed(1)} ${at(t).toFixed(1)}q8 2.4 ${roll(10, 20).toFixed(0)} 0" stroke="${hour.rock[1]}" stroke-width="1.6" fill="none" opacity="${roll(0.08, 0.2).toFixed(2)}"/>`;
    });
    // t is the height on the tower. The portholes at 0.3 and 0.7 sit in the middle of the two
    // bands, the one at 0.5 on the wall between them.
    const porthole = (t, px = -8) => `<g transform="translate(${px} ${at(t)})"><path d="M-12 17V-6a12 13 0 0 1 24 0V17Z" fill="${shade}"/><path d="M-8.5 15V-5a8.5 10 0 0 1 17 0V15Z" fill="${hour.window}"/><path d="M0 -15V15M-8.5 2H8.5" stroke="${hour.roof[1]}" stroke-width="2"/><rect x="-14" y="15" width="28" height="4" rx="1" fill="${lit}"/></g>`;

    // Joints, shadow at the ground and warmth under the gallery come after the bands, so that they
    // tone wall and paint alike; the clip holds them within the tower. Door and portholes follow,
    // untouched by them.
    return `<g transform="translate(${x} ${y})">
        ${wall.svg}${band.svg}${ground.svg}${warmth.svg}
        <path d="M-92 14L-84 -14Q0 6 84 -14L92 14Q0 32 -92 14Z" fill="${mix(shade, hour.rock[0], 0.4)}"/>
        <path d="${outline}" fill="${wall.paint}"/>
        ${round(0.2, 0.4, band.paint)}${round(0.6, 0.8, band.paint)}
        ${clip(`<path d="${outline}"/>`, stone + `<rect x="-90" y="-130" width="180" height="150" fill="${ground.paint}"/><rect x="-90" y="${-height}" width="180" height="120" fill="${warmth.paint}"/>`)}
        <path d="M-24 6V-40a20 22 0 0 1 40 0V7Z" fill="${shade}"/><path d="M-19 6V-39a15 17 0 0 1 30 0V6Z" fill="${hour.roof[0]}"/><path d="M-4 -55V6M-19 -18H11" stroke="${hour.roof[1]}" stroke-width="2"/><circle cx="5" cy="-14" r="2.4" fill="${hour.window}"/>
        ${porthole(0.3)}${porthole(0.5, 10)}${porthole(0.7)}
        ${lantern(hour, -height, lamp)}
    </g>`;
}

/**
 * Draws in the tower's own coordinates, with x = 0 as its axis and top as the height of the
 * gallery.
 */
function lantern(hour, top, lamp) {
    const [lit, plain, shade] = hour.wall;
    const iron = gradient([[0, hour.roof[0]], [0.2, mix(hour.roof[0], hour.rim, 0.5)], [0.6, hour.roof[0]], [1, hour.roof[1]]], { x2: 1, y2: 0 });
    // With the lamp off the glass mirrors the sky, for which an hour needs at least four stops
    // there. Any other value gives fully lit glass; just the halo and the warmth on the wall
    // follow its strength.
    const glass = gradient(lamp ? [[0, '#ffe6ae'], [0.5, '#fffbe9'], [1, '#ffca6b']] : [[0, mix(hour.sky[3][1], '#ffffff', 0.25)], [1, hour.sky[1][1]]], { x2: 1, y2: 0 });
    const stone = gradient([[0, plain], [0.2, lit], [0.5, plain], [1, shade]], { x2: 1, y2: 0 });
    const halo = radial([[0, '#fff6d8', 0.95 * lamp], [0.4, '#ffdc8c', 0.6 * lamp], [1, '#ffdc8c', 0]]);
    // Posts from -66 to 66, with every fourth one thicker. They end up in plain hour.roof[1],
    // because an upright line has a box without width, and SVG paints no gradient that is measured
    // by such a box.
    const rail = times(13, i => `<path d="M${-66 + 11 * i} ${top - 12}v-27" stroke="${iron.paint}" stroke-width="${i % 4 ? 1.8 : 3.4}"/>`)
        .replaceAll(iron.paint, hour.roof[1]);
    return `${iron.svg}${glass.svg}${stone.svg}${halo.svg}
        <path d="M-50 ${top + 6}L-68 ${top - 8}H68L50 ${top + 6}Q0 ${top + 18} -50 ${top + 6}Z" fill="${stone.paint}"/>
        ${times(7, i => `<path d="M${-48 + 16 * i} ${top + 6}l${-4 + 1.4 * i} -13" stroke="${shade}" stroke-width="4" opacity="0.7"/>`)}
        <rect x="-72" y="${top - 15}" width="144" height="9" rx="3" fill="${iron.paint}"/>
        <rect x="-37" y="${top - 34}" width="74" height="20" fill="${stone.paint}"/>
        <rect x="-36" y="${top - 100}" width="72" height="67" fill="${glass.paint}"/>
        <circle cx="0" cy="${top - 66}" r="${lamp ? 40 : 0}" fill="${halo.paint}"/>
        <g stroke="${hour.roof[1]}" stroke-width="2.6" fill="none">
            <path d="M-36 ${top - 33}V${top - 100}M-18 ${top - 33}V${top - 100}M0 ${top - 33}V${top - 100}M18 ${top - 33}V${top - 100}M36 ${top - 33}V${top - 100}"/>
            <path d="M-36 ${top - 67}H36" opacity="0.8"/>
        </g>
        ${rail}<path d="M-67 ${top - 39}H67M-67 ${top - 27}H67" stroke="${hour.roof[1]}" stroke-width="2.4"/>
        <path d="M-67 ${top - 40}H-20" stroke="${hour.rim}" stroke-width="1.4" opacity="0.8"/>
        <path d="M-43 ${top - 99}H43L40 ${top - 107}H-40Z" fill="${iron.paint}"/>
        <path d="M-40 ${top - 106}C-36 ${top - 140} -14 ${top - 152} 0 ${top - 154}C14 ${top - 152} 36 ${top - 140} 40 ${top - 106}Z" fill="${iron.paint}"/>
        <path d="M-14 ${top - 107}C-12 ${top - 136} -5 ${top - 148} 0 ${top - 153}M14 ${top - 107}C12 ${top - 136} 5 ${top - 148} 0 ${top - 153}" stroke="${hour.roof[1]}" stroke-width="1.6" fill="none" opacity="0.7"/>
        <circle cx="0" cy="${top - 159}" r="8" fill="${iron.paint}"/>
        <path d="M0 ${top - 166}V${top - 186}" stroke="${hour.roof[1]}" stroke-width="2.6"/>
        <path d="M-30 ${top - 187}Q2 ${top - 189} 30 ${top - 204}Q24 ${top - 184} -4 ${top - 182}L-9 ${top - 185}Z" fill="${hour.roof[1]}"/>
        <path d="M-30 ${top - 187}Q4 ${top - 187} 30 ${top - 204}" stroke="${hour.rim}" stroke-width="1.3" fill="none" opacity="0.8"/>`;
}

/** The light that the lamp throws to the left, and the glow around it. The lamp stands at (700, 312). */
export function beam({ strength = 1 } = {}) {
    // Runs from right to left, as x1 is greater than x2: full at the lamp, down to 0.6 after 88
    // units and to nothing at x = -760, so the ray has no visible end.
    const ray = gradient([[0, '#ffefc4', 0.9], [0.06, '#ffe3ae', 0.6], [0.25, '#ffd3a6', 0.3], [0.55, '#ffc8a8', 0.13], [1, '#ffc8a8', 0]], { x1: 700, x2: -760, y2: 0, units: 'userSpaceOnUse' });
    // Opens from 24 high at the lamp to 460 at its far end. The middle of that end is at 290, so
    // the ray climbs slightly.
    const wide = `<path d="M700 300L-760 60V520L700 324Z" fill="${ray.paint}"/>`;
    // A narrower ray, 14 to 210 high, with less blur gives the wide one a brighter heart.
    const core = `<path d="M700 305L-760 190V400L700 319Z" fill="${ray.paint}" opacity="0.7"/>`;
    return `<g opacity="${strength}">${ray.svg}${blur(9, wide)}${blur(5, core)}</g>`;
}

export function glow({ x = 700, y = 312, size = 330, strength = 1 } = {}) {
    // The stops are shares of the circle, so they grow with size: at 330 the bright centre ends
    // after 33 units.
    const light = radial([[0, '#fff1c4', 0.95], [0.1, '#ffdc9c', 0.6], [0.3, '#ffb878', 0.24], [0.6, '#ff9f74', 0.08], [1, '#ff9f74', 0]]);
    return `${light.svg}<circle cx="${x}" cy="${y}" r="${size}" fill="${light.paint}" opacity="${strength}"/>`;
}

/** Reeds close to the eye, dark and out of focus, that frame the picture. */
export function foreground(hour, { seed = 31 } = {}) {
    const roll = dice(seed);
    const dark = mix(hour.rock[2], '#05070f', 0.4);
    // One side of the bank, mirrored about the middle at 414 by a side of 1 or -1. It starts 150
    // from the middle, which leaves the picture open there, and runs past the edge of the view.
    const bank = side => `M${414 + side * 150} ${bottom + 30}Q${414 + side * 420} ${bottom - 40} ${414 + side * 700} ${bottom - 96}T${414 + side * 1400} ${bottom - 150}V${bottom + 30}Z`;
    const reeds = times(150, i => {
        const side = i % 2 ? 1 : -1;
        const away = 250 + roll() ** 1.3 * 1100;
        const x = 414 + side * away;
        // Lifts the foot of a reed with the rising bank: 13 above the bottom at 250 from the
        // middle, and never more than 150.
        const floor = bottom - Math.min(150, Math.max(0, away - 180) * 0.18);
        // Reeds grow taller towards the sides. Times side, a negative roll leans inwards, so they
        // tend to bend around the picture.
        const [tall, lean] = [roll(50, 150) + Math.min(90, away * 0.12), side * roll(-60, 22)];
        // from is how far the tip lies to the side, wide half the width at the base. The base is
        // 30 below the floor, hidden in the bank.
        const leaf = (from, wide) => `<path d="M${(x - wide).toFixed(1)} ${(floor + 30).toFixed(0)}Q${(x + from * 0.15).toFixed(1)} ${(floor - tall * 0.55).toFixed(0)} ${(x + from).toFixed(1)} ${(floor - tall).toFixed(0)}Q${(x + from * 0.3 + wide).toFixed(1)} ${(floor - tall * 0.5).toFixed(0)} ${(x + wide).toFixed(1)} ${(floor + 30).toFixed(0)}Z"/>`;
        return `<g fill="${mix(dark, hour.rim, roll(0, 0.1))}">${leaf(lean, 4.5)}${roll() < 0.3 ? `<ellipse cx="${(x + lean).toFixed(1)}" cy="${(floor - tall - 8).toFixed(0)}" rx="5" ry="17" transform="rotate(${(lean / 4).toFixed(0)} ${(x + lean).toFixed(0)} ${(floor - tall).toFixed(0)})"/>` : ''}</g>`;
    });
    return blur(2.2, `<path d="${bank(1)}" fill="${dark}"/><path d="${bank(-1)}" fill="${dark}"/>${reeds}`);
}

/**
 * Cuts a picture out of the scene by its viewBox alone, so the content keeps its coordinates
 * whatever the area. The size in pixels is left to paint().
 */
export function frame(content, { x, y, width, height } = shown) {
    return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${x} ${y} ${width} ${height}">${content}</svg>`;
}
