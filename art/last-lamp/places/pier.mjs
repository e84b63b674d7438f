// The landing below the lighthouse, drawn over the coast.
import { dice, gradient, mix, radial, times } from '../../lib/draw.mjs';
import { view } from '../../scenery/coast.mjs';

const right = view.x + view.width;
const bottom = view.y + view.height;

/** Planks that run towards the sea, posts with a rope, and a lantern for late ferries. */
export function deck(hour, { lantern = 1 } = {}) {
    // Each call starts again from 14, so the nails do not depend on which hours were drawn before.
    const roll = dice(14);
    const wood = mix(hour.rock[0], '#a8745c', 0.42);
    const dark = mix(hour.rock[2], '#2a1a28', 0.4);
    const top = gradient([[0, mix(wood, hour.rim, 0.3)], [0.18, wood], [1, dark]], { y1: 1136, y2: bottom, units: 'userSpaceOnUse' });
    const glow = radial([[0, '#fff0c0', 0.95], [0.13, '#ffc870', 0.5], [0.45, '#ff9f5c', 0.15], [1, '#ff9f5c', 0]]);
    const vanish = [414, 620];
    // The seam lies on the line from the vanishing point through (x, 1140). Similar triangles give
    // t, the factor by which its distance from 414 grows on the way to the bottom; a seam at 414
    // runs straight down.
    const seam = x => { const t = (bottom - vanish[1]) / (1140 - vanish[1]); return `M${x} 1140L${(vanish[0] + (x - vanish[0]) * t).toFixed(0)} ${bottom + 4}`; };
    const nails = times(90, () => { const x = roll(view.x, right); const y = roll(1150, bottom); return `<circle cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" r="2.4" fill="${dark}" opacity="0.6"/>`; });
    // tall is the height above 1146; the foot stays at 1190. Because of this second parameter map
    // has to call it as x => post(x), or the index would become the height.
    const post = (x, tall = 128) => `<path d="M${x - 19} ${1146 - tall}H${x + 19}V1190H${x - 19}Z" fill="${mix(wood, dark, 0.45)}"/><path d="M${x - 19} ${1146 - tall}H${x - 10}V1190H${x - 19}Z" fill="${hour.rim}" opacity="0.5"/><ellipse cx="${x}" cy="${1146 - tall}" rx="19" ry="6" fill="${mix(wood, hour.rim, 0.45)}"/><path d="M${x - 20} ${1186 - tall}h40v7h-40zm0 11h40v7h-40z" fill="#d9b98c" opacity="0.85"/>`;
    // The control point is 60 below the ends, so the rope sags by 30, to 1098.
    const rope = (a, b) => `<path d="M${a} 1068Q${(a + b) / 2} 1128 ${b} 1068" stroke="${mix('#d9b98c', hour.rock[1], 0.25)}" stroke-width="8" fill="none"/><path d="M${a} 1066Q${(a + b) / 2} 1126 ${b} 1066" stroke="${hour.rim}" stroke-width="2" fill="none" opacity="0.7" stroke-dasharray="7 5"/>`;
    // Keep these in order from left to right, since ropes join neighbours. Pair 3, from 66 to 762,
    // gets none and leaves the landing open; the lantern stands on the post at 66.
    const posts = [-790, -500, -210, 66, 762, 1040, 1330, 1620];
    // Posts are drawn after the ropes to cover their ends.
    return `${top.svg}${glow.svg}
        <path d="M${view.x} 1140H${right}V${bottom + 4}H${view.x}Z" fill="${top.paint}"/><rect x="${view.x}" y="1134" width="${view.width}" height="10" fill="${mix(wood, hour.rim, 0.55)}"/>
        <path d="${times(48, i => seam(view.x + 20 + i * 56))}" stroke="${dark}" stroke-width="4.5" fill="none" opacity="0.75"/>${nails}
        ${posts.slice(1).map((x, i) => i === 3 ? '' : rope(posts[i], x)).join('')}${posts.map(x => post(x)).join('')}
        ${lantern ? `<g transform="translate(66 900)"><path d="M-4 -40H4V160H-4Z" fill="${dark}"/><path d="M0 -36C30 -44 44 -30 44 -8" stroke="${dark}" stroke-width="7" fill="none"/><circle cx="44" cy="26" r="210" fill="${glow.paint}"/><path d="M24 -2H64L58 50H30Z" fill="#ffe7a8"/><path d="M20 -4H68L58 -20H30ZM26 50H62V58H26Z" fill="${dark}"/><path d="M26 -2L31 50M62 -2L57 50M44 -2V50" stroke="${dark}" stroke-width="3.4"/></g>` : ''}`;
}
