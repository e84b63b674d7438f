// The keeper's kitchen: a round room with one stove, one window and too many mugs.
import { blur, clip, dice, gradient, mix, radial, smooth, times } from '../../lib/draw.mjs';
import { clouds, hills, hours, sea, sky, view } from '../../scenery/coast.mjs';

const right = view.x + view.width;
const bottom = view.y + view.height;
/**
 * The three tones act as a shading rule: lit for upper faces and highlights, dark for undersides
 * and recesses.
 */
const wood = { lit: '#c98a5a', plain: '#8f5740', dark: '#4c2c36' };
const edge = '#2a1a30';

export function walls() {
    const roll = dice(12);
    // User space units tie the light to a fixed point in the room, so its centre stays at 414, 250
    // whatever shape uses the paint.
    const plaster = radial([[0, '#f2c08a'], [0.3, '#cf8f6c'], [0.62, '#86566a'], [1, '#3a2a4c']], { cx: 414, cy: 250, r: 1180, units: 'userSpaceOnUse' });
    const panel = gradient([[0, '#7d4b4a'], [1, '#2c1d38']], { y1: 860, y2: 1330, units: 'userSpaceOnUse' });
    const stones = times(90, () => {
        // The lower limit of 820 keeps the stone marks on the plaster, above the panelling that
        // begins at 856.
        const [x, y] = [roll(view.x, right), roll(view.y + 20, 820)];
        const w = roll(30, 74);
        return `<path d="M${x.toFixed(0)} ${y.toFixed(0)}q${(w / 2).toFixed(0)} ${roll(-5, 3).toFixed(1)} ${w.toFixed(0)} 0" stroke="${roll() < 0.5 ? '#ffe0b0' : '#5a3350'}" stroke-width="3" stroke-linecap="round" fill="none" opacity="${roll(0.06, 0.17).toFixed(2)}"/>`;
    });
    return `${plaster.svg}${panel.svg}
        <rect x="${view.x}" y="${view.y}" width="${view.width}" height="${view.height}" fill="${plaster.paint}"/>${stones}
        <rect x="${view.x}" y="862" width="${view.width}" height="${bottom - 862}" fill="${panel.paint}"/>
        ${times(46, i => `<path d="M${view.x + 58 * i} 880V${bottom}" stroke="${edge}" stroke-width="4" opacity="0.55"/><path d="M${view.x + 58 * i + 5} 880V${bottom}" stroke="#ffd0a0" stroke-width="2" opacity="0.12"/>`)}
        <rect x="${view.x}" y="856" width="${view.width}" height="22" fill="${wood.plain}"/><rect x="${view.x}" y="856" width="${view.width}" height="5" fill="${wood.lit}"/>
        ${times(7, i => `<path d="M${-880 + 430 * i} ${view.y}h64l-6 92h-52Z" fill="${wood.dark}"/><path d="M${-880 + 430 * i} ${view.y}h14l2 92h-10Z" fill="${wood.plain}"/>`)}
        <rect x="${view.x}" y="${view.y}" width="${view.width}" height="60" fill="${wood.dark}"/><rect x="${view.x}" y="12" width="${view.width}" height="5" fill="${wood.plain}"/>`;
}

/** A deep round window on the evening. */
export function porthole(hour, { x = 414, y = 330, r = 168 } = {}) {
    const frame = gradient([[0, wood.lit], [0.5, wood.plain], [1, wood.dark]], { x2: 1 });
    // This local view hides the imported one for the rest of the function. The shift undoes the
    // scaled horizon, 812 * 0.62 or about 503, and adds 60, so the horizon always lies 60 below
    // the centre of the window: at y 390 with the default y 330.
    const view = `<g transform="translate(${x - 190} ${y + 60 - 812 * 0.62}) scale(0.62)">${sky(hour)}${clouds(hour, 5, { size: 0.8 })}${hills(hour)}${sea(hour)}</g>`;
    // All corners are fractions of r, so the reflection keeps its shape at other sizes; the clip
    // below trims what crosses the rim.
    const gloss = `<path d="M${x - r * 0.72} ${y + r * 0.1}L${x - r * 0.1} ${y - r * 0.9}L${x + r * 0.16} ${y - r * 0.86}L${x - r * 0.56} ${y + r * 0.42}Z" fill="#fff" opacity="0.1"/>`;
    // The rings go from largest to smallest, each leaving a border of the one before, and the
    // clipped scenery fills the last. The eight bolts lie at r + 15, within the frame's band from
    // r + 4 to r + 27, and are turned by 0.4 radians so that none meets the ends of the cross
    // bars.
    return `${frame.svg}
        <circle cx="${x}" cy="${y}" r="${r + 44}" fill="#5b3650" opacity="0.55"/><circle cx="${x}" cy="${y + 5}" r="${r + 30}" fill="${edge}" opacity="0.5"/>
        <circle cx="${x}" cy="${y}" r="${r + 27}" fill="${frame.paint}"/><circle cx="${x}" cy="${y}" r="${r + 4}" fill="${wood.dark}"/>
        ${clip(`<circle cx="${x}" cy="${y}" r="${r}"/>`, view + gloss)}
        <path d="M${x} ${y - r}V${y + r}M${x - r} ${y}H${x + r}" stroke="${wood.plain}" stroke-width="11"/><path d="M${x - 4} ${y - r}V${y + r}M${x - r} ${y - 4}H${x + r}" stroke="${wood.lit}" stroke-width="2.5"/>
        ${times(8, i => `<circle cx="${x + (r + 15) * Math.cos(i * Math.PI / 4 + 0.4)}" cy="${y + (r + 15) * Math.sin(i * Math.PI / 4 + 0.4)}" r="5" fill="${wood.dark}"/>`)}
        <path d="M${x - r - 10} ${y + r + 20}H${x + r + 10}V${y + r + 40}H${x - r - 10}Z" fill="${wood.lit}"/><path d="M${x - r - 10} ${y + r + 34}H${x + r + 10}V${y + r + 42}H${x - r - 10}Z" fill="${wood.dark}"/>`;
}

/** Shelves with everything a keeper owns. */
export function shelves() {
    const roll = dice(77);
    const colours = ['#d9604f', '#3f78b5', '#f0b64f', '#e9dfd2', '#5f8f86', '#8b6a9c', '#f1e3c8'];
    // The y given is the upper face of the board, the same line that mugs and books stand on.
    const board = (x, y, w) => `<rect x="${x}" y="${y}" width="${w}" height="13" fill="${wood.lit}"/><rect x="${x}" y="${y + 9}" width="${w}" height="8" fill="${wood.dark}"/><path d="M${x + 20} ${y + 15}v26l18 -26ZM${x + w - 20} ${y + 15}v26l-18 -26Z" fill="${wood.plain}"/>`;
    // The handle reaches about 51 to the right of x, which is why row moves on by 54 after each
    // mug.
    const mug = (x, y, c) => `<path d="M${x + 30} ${y - 30}h8a10 10 0 0 1 0 20h-8" fill="none" stroke="${c}" stroke-width="6"/><path d="M${x} ${y - 38}h33l-2 38h-29Z" fill="${c}"/><path d="M${x + 2} ${y - 38}h7l-1 38h-5Z" fill="#fff" opacity="0.3"/><path d="M${x + 22} ${y - 38}h11l-2 38h-8Z" fill="${edge}" opacity="0.2"/>`;
    const book = (x, y, w, h, c) => `<rect x="${x}" y="${y - h}" width="${w}" height="${h}" fill="${c}"/><rect x="${x}" y="${y - h + 10}" width="${w}" height="5" fill="#fff" opacity="0.35"/><rect x="${x + w - 4}" y="${y - h}" width="4" height="${h}" fill="${edge}" opacity="0.25"/>`;
    // Fills a shelf from left to right, starting 14 in and stopping once the next item would begin
    // within 46 of the end, which leaves room for the widest book at 27. On a shelf 190 wide, mugs
    // start at 14, 68 and 122; the next, at 176, is past the limit of 144.
    const row = (x, y, w, kind) => {
        let out = '', at = x + 14;
        while (at < x + w - 46) {
            const c = colours[Math.floor(roll(0, colours.length))];
            // A row of books also gets a mug in about one case in eight; a row of mugs skips that
            // roll altogether.
            if (kind === 'mug' || roll() < 0.12) { out += mug(at, y, c); at += 54; }
            else { const bw = roll(13, 27); out += book(at, y, bw, roll(52, 92), c); at += bw + 2; }
        }
        return out;
    };
    // Odd indexes hold mugs, so of three shelves only the middle one does. Each board follows its
    // row and is painted over the feet of the items.
    const set = (x, ys, w) => ys.map((y, i) => row(x, y, w, i % 2 ? 'mug' : 'book') + board(x, y, w)).join('');
    // The inner shelves end at x 170 and begin again at 660, leaving free the 202 to 626 that a
    // default porthole covers. On the clock, every third tick is 14 long and the others 8; all
    // start at the rim and grow inwards.
    return `${set(-20, [236, 392, 548], 190)}${set(660, [236, 392, 548], 220)}${set(-640, [260, 420, 580], 330)}${set(1180, [260, 420, 580], 330)}
        <g transform="translate(1010 330)"><circle r="74" fill="${wood.dark}"/><circle r="62" fill="#fff4de"/>${times(12, i => `<rect x="-2" y="-57" width="4" height="${i % 3 ? 8 : 14}" fill="${edge}" transform="rotate(${30 * i})"/>`)}<path d="M0 0L-32 -14M0 0L-44 22" stroke="${edge}" stroke-width="6" stroke-linecap="round"/><circle r="6" fill="#d9604f"/></g>`;
}

/** The stove on the left, lit, with a kettle that has an opinion. */
export function stove({ x = -190, y = 1180 } = {}) {
    // Setting x2 to 1 turns the shading sideways, so the stove looks rounded from left to right.
    const body = gradient([[0, '#4d4a6c'], [0.4, '#2f2c4c'], [1, '#191730']], { x2: 1 });
    const fire = radial([[0, '#fff0b0'], [0.4, '#ffb04e'], [1, '#d9502f']]);
    const heat = radial([[0, '#ff9a4a', 0.5], [0.5, '#ff7a3f', 0.16], [1, '#ff7a3f', 0]]);
    // The origin is the middle of the stove's base, so nearly everything has a negative y, and
    // only the feet go below it. The kettle's group starts at -424, the top of the hot plate, and
    // must move with it. The heat glow comes after the body but before the fire door, so it tints
    // the iron and leaves the fire clear. The bars overlap the fire by 4 above and below.
    return `${body.svg}${fire.svg}${heat.svg}<g transform="translate(${x} ${y})">
        <rect x="-34" y="-1230" width="52" height="820" fill="#201d3a"/><rect x="-34" y="-1230" width="12" height="820" fill="#55517a"/>
        <path d="M-132 -410H132V0H-132Z" fill="${body.paint}"/><rect x="-150" y="-424" width="300" height="28" rx="6" fill="#5c587f"/><path d="M-130 0l-14 46h30l10 -46ZM130 0l14 46h-30l-10 -46Z" fill="#191730"/>
        <circle cx="0" cy="-190" r="230" fill="${heat.paint}"/>
        <rect x="-86" y="-300" width="172" height="170" rx="14" fill="#141228"/><rect x="-74" y="-288" width="148" height="146" rx="8" fill="${fire.paint}"/>
        ${times(6, i => `<rect x="${-66 + 26 * i}" y="-292" width="9" height="154" fill="#141228"/>`)}
        <g transform="translate(26 -424)"><path d="M-58 0C-70 -60 -44 -92 0 -92C44 -92 70 -60 58 0Z" fill="#d9604f"/><path d="M-58 0C-68 -50 -52 -80 -20 -90C-40 -60 -44 -30 -38 0Z" fill="#fff" opacity="0.25"/><path d="M54 -44L98 -78L106 -68L62 -20Z" fill="#b84a47"/><path d="M-44 -84C-44 -140 44 -140 44 -84" fill="none" stroke="${edge}" stroke-width="9"/><circle cy="-96" r="9" fill="${edge}"/></g>
    </g>`;
}

/** The hanging lamp and the pool of light it makes. */
export function lampLight() {
    const pool = radial([[0, '#fff2c8', 0.9], [0.1, '#ffdb92', 0.5], [0.4, '#ffb25e', 0.18], [1, '#ffb25e', 0]], { cx: 414, cy: 96, r: 760, units: 'userSpaceOnUse' });
    const shade = gradient([[0, '#5f8f86'], [1, '#2d5660']]);
    // Starts fully transparent at 780, where its rectangle begins, so the darkening has no visible
    // upper edge.
    const dusk = gradient([[0, '#1a1230', 0], [1, '#1a1230', 0.78]], { y1: 780, y2: 1420, units: 'userSpaceOnUse' });
    // The pool and the dusk are laid over the picture, so they tint only what was painted before
    // this layer; anything added later keeps its own colours.
    return `${pool.svg}${shade.svg}${dusk.svg}<path d="M411 ${view.y}h6v90h-6Z" fill="${edge}"/>
        <path d="M392 44H436L500 104H328Z" fill="${shade.paint}"/><path d="M392 44H404L352 104H328Z" fill="#fff" opacity="0.2"/><ellipse cx="414" cy="104" rx="86" ry="9" fill="#fff1c4"/>
        <rect x="${view.x}" y="${view.y}" width="${view.width}" height="${view.height}" fill="${pool.paint}"/>
        <rect x="${view.x}" y="780" width="${view.width}" height="${bottom - 780}" fill="${dusk.paint}"/>`;
}

/** The table between the two of them, in front of the figures. */
export function table() {
    // The gradient starts at 1196, just above the highest point of the table's edge: the curve
    // from 1236 with its control at 1168 rises to 1202.
    const top = gradient([[0, '#7f4f44'], [0.14, '#4a2f3c'], [0.5, '#22182e'], [1, '#120e20']], { y1: 1196, y2: bottom, units: 'userSpaceOnUse' });
    // The shape runs 10 past the bottom of the view so that no gap shows there. The grain lines
    // repeat the edge's curve a little flatter, bending by 62 between end and control point
    // instead of 68, and follow each other 28 apart.
    return `${top.svg}<path d="M${view.x} ${bottom + 10}V1236Q414 1168 ${right} 1236V${bottom + 10}Z" fill="${top.paint}"/><path d="M${view.x} 1238Q414 1170 ${right} 1238" fill="none" stroke="#d89a6c" stroke-width="4" opacity="0.8"/>
        ${times(9, i => `<path d="M${view.x} ${1290 + 28 * i}Q414 ${1228 + 28 * i} ${right} ${1290 + 28 * i}" fill="none" stroke="${edge}" stroke-width="3" opacity="0.3"/>`)}`;
}
