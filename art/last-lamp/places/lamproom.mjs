// The lamp room at the top of the tower: the great lens, and the night all round it.
import { blur, clip, dice, gradient, mask, mix, radial, times } from '../../lib/draw.mjs';
import { clouds, hills, hours, sea, sky, stars, view } from '../../scenery/coast.mjs';

const right = view.x + view.width;
const bottom = view.y + view.height;
/**
 * lens and air both measure from this point, so the glass and its light move together. The panes
 * and the floor are centred on 414 by number, and scenes.mjs crops the lens to x 194–634, so those
 * have to follow if this moves.
 */
const heart = [414, 430];                       // the middle of the lens
/**
 * The glass ends and the wall begins here. The posts run 20 further, to 820, and the ledge drawn
 * from 790 to 820 hides their feet.
 */
const sill = 800;

const iron = { dark: '#171c38', middle: '#262d54', lit: '#4a5488', paint: '#3c6a70', paintDark: '#223c50' };
const brass = ['#ffe3a0', '#d99a45', '#7c4a2c'];

export function outside(hour) {
    return `<g transform="translate(0 -60)">${sky(hour)}${stars(hour)}${clouds(hour)}${hills(hour)}${sea(hour)}</g>`;
}

/** Panes with crossed bars, the wall below them, the iron of the dome above. */
export function room() {
    const roll = dice(8);
    const panes = [];
    // Fifteen posts, with gaps that widen to both sides: 414, 631, 858 are 217 and then 227 apart.
    // Math.abs keeps the sign of i, so the left half mirrors the right; a plain square would push
    // the left posts the wrong way.
    for (let i = -7; i <= 7; i++) panes.push(414 + 212 * i + 5 * i * Math.abs(i));
    const post = x => `<rect x="${x - 9}" y="60" width="18" height="${sill - 40}" fill="${iron.middle}"/><rect x="${x - 9}" y="60" width="5" height="${sill - 40}" fill="${iron.lit}"/>`;
    // slice(1) shifts the list by one, so x is the right post of a pane and panes[i] the left one:
    // fourteen panes between fifteen posts.
    const cross = panes.slice(1).map((x, i) => {
        const from = panes[i];
        // The two bent lines make two crosses, one above the other. They meet the posts at 440,
        // where the level bar from 436 to 445 covers the joints.
        return `<path d="M${from} 96L${x} 440L${from} ${sill}M${x} 96L${from} 440L${x} ${sill}" stroke="${iron.middle}" stroke-width="8" fill="none"/><path d="M${from + 2} 94L${x + 2} 438" stroke="${iron.lit}" stroke-width="2" opacity="0.7"/>`;
    }).join('');
    const wall = gradient([[0, mix(iron.paint, '#ffffff', 0.08)], [0.25, iron.paint], [1, '#12203a']], { y1: sill, y2: 1300, units: 'userSpaceOnUse' });
    const floor = gradient([[0, '#2a2540'], [1, '#0d0f22']], { y1: 1120, y2: bottom, units: 'userSpaceOnUse' });
    const ceiling = gradient([[0, '#0c1024'], [1, '#1c2346']], { y1: view.y, y2: 110, units: 'userSpaceOnUse' });
    // The boards are 74 apart at the wall and 210 apart at the foot of the picture, which gives
    // the floor its depth. Board 15 stands upright at 414.
    const boards = times(30, i => `<path d="M${414 + (i - 15) * 74} 1120L${414 + (i - 15) * 210} ${bottom}" stroke="#0a0c1c" stroke-width="${2 + Math.abs(i - 15) * 0.1}"/>`);
    // The seams reuse the x of the posts, so the wall plates line up with the window above.
    const panels = panes.map(x => `<path d="M${x} ${sill + 26}V1120" stroke="${iron.paintDark}" stroke-width="7"/><path d="M${x + 5} ${sill + 26}V1120" stroke="#fff" stroke-opacity="0.1" stroke-width="2"/>${times(4, k => `<circle cx="${x + 20}" cy="${sill + 60 + 74 * k}" r="4" fill="${iron.paintDark}"/>`)}`).join('');
    // The five slats have half widths of 14, 18, 22, 18 and 14, which keeps their ends inside the
    // dark circle of radius 27.
    const vents = panes.slice(1).map((x, i) => { const m = (x + panes[i]) / 2; return `<g transform="translate(${m} ${sill + 210})"><circle r="34" fill="${iron.paintDark}"/><circle r="27" fill="#0f1730"/>${times(5, k => `<path d="M-${22 - Math.abs(k - 2) * 4} ${(k - 2) * 9}H${22 - Math.abs(k - 2) * 4}" stroke="${iron.paint}" stroke-width="3"/>`)}</g>`; }).join('');
    // Later shapes cover earlier ones, and the order counts: the ceiling and its rim hide the tops
    // of the posts, the ledge hides their feet, and the skirting at 1106 covers the line where
    // wall and floor meet.
    return `${wall.svg}${floor.svg}${ceiling.svg}
        ${cross}${panes.map(post).join('')}
        <rect x="${view.x}" y="436" width="${view.width}" height="9" fill="${iron.middle}"/><rect x="${view.x}" y="436" width="${view.width}" height="3" fill="${iron.lit}"/>
        <rect x="${view.x}" y="${view.y}" width="${view.width}" height="136" fill="${ceiling.paint}"/>
        ${times(40, i => `<path d="M${414 + (i - 20) * 66} 96L${414 + (i - 20) * 30} ${view.y}" stroke="${iron.lit}" stroke-width="4" opacity="0.4"/>`)}
        <rect x="${view.x}" y="86" width="${view.width}" height="16" fill="${iron.lit}"/><rect x="${view.x}" y="98" width="${view.width}" height="7" fill="${iron.dark}"/>
        <rect x="${view.x}" y="${sill}" width="${view.width}" height="330" fill="${wall.paint}"/>${panels}${vents}
        <rect x="${view.x}" y="${sill - 10}" width="${view.width}" height="30" fill="${iron.paintDark}"/><rect x="${view.x}" y="${sill - 10}" width="${view.width}" height="7" fill="${mix(iron.paint, '#ffffff', 0.35)}"/>
        <rect x="${view.x}" y="1120" width="${view.width}" height="${bottom - 1120}" fill="${floor.paint}"/>${boards}
        <rect x="${view.x}" y="1106" width="${view.width}" height="16" fill="${iron.paintDark}"/>`;
}

/** A first-order lens: a bull's eye between bands of prisms, in a cage of brass. */
export function lens(lamp) {
    const [cx, cy] = heart;
    // Half the width of the glass at height y, taken from an ellipse: 208 at the middle, about 115
    // at 300 above or below it. The floor of 0.14 keeps the root from going negative beyond 360;
    // within the outline it is not reached.
    const half = y => 208 * Math.sqrt(Math.max(0.14, 1 - ((y - cy) / 360) ** 2));
    const outline = (() => {
        const side = sign => times(41, i => { const y = cy - 300 + 15 * i; return `L${(cx + sign * half(y)).toFixed(1)} ${y}`; });
        // The left side is walked downwards and the right side upwards, so the path goes round the
        // glass once and does not cross itself.
        const left = side(-1), up = times(41, i => { const y = cy + 300 - 15 * i; return `L${(cx + half(y)).toFixed(1)} ${y}`; });
        return `M${cx - half(cy - 300)} ${cy - 300}${left}${up}Z`;
    })();
    // Only these three names have a tone. Another one, such as 'gone', leaves tone undefined and
    // the next step throws, so scenes.mjs doesn't call lens for it.
    const tone = {
        on: { glass: [[0, '#fffdf0'], [0.3, '#ffe9ad'], [0.7, '#f5b562'], [1, '#b06a4e']], line: '#c7803e', shine: '#fffbe6', edge: 0.75 },
        oil: { glass: [[0, '#fff0c2'], [0.2, '#f3b05e'], [0.55, '#8a5060'], [1, '#2b2f5c']], line: '#3a2f58', shine: '#ffd492', edge: 0.55 },
        off: { glass: [[0, '#5f78ac'], [0.5, '#35497c'], [1, '#1c2750']], line: '#141d40', shine: '#a9c2f0', edge: 0.5 },
    }[lamp];
    const glass = radial(tone.glass, { cx, cy, r: 320, units: 'userSpaceOnUse' });
    // The widest ring reaches 149 above and below the middle. The prisms start at 166, and the
    // brass rings drawn last sit in the gap.
    const rings = times(8, i => `<ellipse cx="${cx}" cy="${cy}" rx="${24 + 17 * i}" ry="${26 + 17.6 * i}" fill="none" stroke="${tone.line}" stroke-width="2.4" opacity="0.75"/><path d="M${cx - (22 + 17 * i) * 0.7} ${cy - (24 + 17.6 * i) * 0.71}A${22 + 17 * i} ${24 + 17.6 * i} 0 0 1 ${cx + 6} ${cy - 23 - 17.6 * i}" stroke="${tone.shine}" stroke-width="3" fill="none" opacity="${tone.edge}"/>`);
    // Ten prisms go up from the bull's eye and ten go down, both counted outwards. The last ones
    // lie 288 from the middle, just inside the outline's 300.
    const prisms = times(20, i => {
        const up = i < 10;
        const y = up ? cy - 166 - 13.6 * i : cy + 166 + 13.6 * (i - 10);
        const w = half(y);
        // The control point moves from 9 to 18 away from the line, outwards on both sides. A
        // quadratic curve passes at half that distance, so the bow grows from 4.5 to 9.
        const bend = up ? -9 - i : 9 + (i - 10);
        return `<path d="M${cx - w} ${y}Q${cx} ${y + bend} ${cx + w} ${y}" stroke="${tone.line}" stroke-width="2.6" fill="none" opacity="0.8"/><path d="M${cx - w} ${y + 4}Q${cx} ${y + 4 + bend} ${cx + w} ${y + 4}" stroke="${tone.shine}" stroke-width="3" fill="none" opacity="${tone.edge * 0.7}"/>`;
    });
    const metal = gradient([[0, brass[1]], [0.3, brass[0]], [0.6, brass[1]], [1, brass[2]]], { x2: 1, y2: 0 });
    // at is a share of the half width: 1 and -1 follow the edge, 0.72 runs inside it. Three
    // strokes, dark and wide below, pale and thin on top, make a flat line look round.
    const bar = at => { const side = times(41, i => { const y = cy - 300 + 15 * i; return `${i ? 'L' : 'M'}${(cx + at * half(y)).toFixed(1)} ${y}`; }); return `<path d="${side}" stroke="${brass[2]}" stroke-width="13" fill="none"/><path d="${side}" stroke="${brass[1]}" stroke-width="8" fill="none"/><path d="${side}" stroke="${brass[0]}" stroke-width="2.5" fill="none" opacity="0.9"/>`; };
    const ring = (y, w, h = 26) => `<rect x="${cx - w}" y="${y}" width="${2 * w}" height="${h}" rx="8" fill="${metal.paint}"/><rect x="${cx - w}" y="${y + h - 7}" width="${2 * w}" height="7" rx="3" fill="${brass[2]}" opacity="0.6"/>`;
    // The flame goes in after the glass and before the rings and prisms, so that it is seen
    // through them.
    const flame = lamp === 'oil'
        ? `<path d="M${cx} ${cy - 74}C${cx + 34} ${cy - 30} ${cx + 30} ${cy + 4} ${cx + 18} ${cy + 22}H${cx - 18}C${cx - 30} ${cy + 4} ${cx - 26} ${cy - 20} ${cx} ${cy - 74}Z" fill="#ffb64a"/><path d="M${cx + 1} ${cy - 40}C${cx + 18} ${cy - 14} ${cx + 16} ${cy + 8} ${cx + 9} ${cy + 20}H${cx - 9}C${cx - 16} ${cy + 8} ${cx - 12} ${cy - 8} ${cx + 1} ${cy - 40}Z" fill="#fff6d2"/>`
        : '';
    // Only rings and prisms are clipped to the outline. The bars come after the clip because their
    // outer strokes stand 6.5 beyond the glass and would be cut in half.
    return `${glass.svg}${metal.svg}
        <path d="M${cx - 66} ${cy + 318}H${cx + 66}L${cx + 84} 1130H${cx - 84}Z" fill="${iron.middle}"/><path d="M${cx - 66} ${cy + 318}H${cx - 30}L${cx - 40} 1130H${cx - 84}Z" fill="${iron.lit}" opacity="0.55"/>
        ${times(3, i => `<rect x="${cx - 76 - 5 * i}" y="${cy + 420 + 92 * i}" width="${152 + 10 * i}" height="16" rx="5" fill="${iron.lit}"/>`)}
        <circle cx="${cx}" cy="${cy + 372}" r="34" fill="${metal.paint}"/><circle cx="${cx}" cy="${cy + 372}" r="13" fill="${iron.dark}"/>${times(12, i => `<rect x="${cx - 5}" y="${cy + 328}" width="10" height="14" fill="${brass[1]}" transform="rotate(${30 * i} ${cx} ${cy + 372})"/>`)}
        <path d="${outline}" fill="${glass.paint}"/>
        ${flame}${clip(`<path d="${outline}"/>`, rings + prisms)}
        ${[-1, -0.72, 0.72, 1].map(bar).join('')}
        ${ring(cy - 322, 122)}${ring(cy - 336, 88, 18)}${ring(cy + 296, 128)}${ring(cy + 318, 92, 18)}${ring(cy - 164, 202, 11)}${ring(cy + 154, 202, 11)}`;
}

/** What the lamp does to the air. */
export function air(lamp) {
    const [cx, cy] = heart;
    // Without a lamp there is only a slanting shaft of moonlight, which doesn't start from the
    // lens; the rest is skipped.
    if (lamp === 'off') {
        const moon = gradient([[0, '#9db9ee', 0.2], [1, '#9db9ee', 0]], { x2: 1 });
        return `${moon.svg}<path d="M-500 100L-120 100L420 1200L-160 1200Z" fill="${moon.paint}"/>`;
    }
    const strong = lamp === 'on';
    // The electric lamp reaches 980 and the oil lamp 640, with weaker stops for oil. The last stop
    // is clear, so the light ends without a rim.
    const light = radial([[0, '#fff8dc', strong ? 1 : 0.75], [0.1, '#ffdf98', strong ? 0.7 : 0.4], [0.3, '#ffa65c', strong ? 0.27 : 0.15], [0.62, '#ff7a5c', strong ? 0.08 : 0.04], [1, '#ff7a5c', 0]], { cx, cy, r: strong ? 980 : 640, units: 'userSpaceOnUse' });
    // Ten wedges 0.63 radians apart add up to 6.3, about one full turn. Each is 0.16 wide, and the
    // low opacity and the blur keep them as haze rather than spokes.
    const rays = strong ? blur(14, times(10, i => `<path d="M${cx} ${cy}L${cx + 1700 * Math.cos(i * 0.63 + 0.2)} ${cy + 1700 * Math.sin(i * 0.63 + 0.2)}L${cx + 1700 * Math.cos(i * 0.63 + 0.36)} ${cy + 1700 * Math.sin(i * 0.63 + 0.36)}Z" fill="#ffe7b0" opacity="0.05"/>`)) : '';
    return `${light.svg}${rays}<rect x="${view.x}" y="${view.y}" width="${view.width}" height="${view.height}" fill="${light.paint}"/>`;
}
