// The small boats of "Crossed Lines", and what they carry.
import { gradient, radial, times } from '../../lib/draw.mjs';

const ink = '#2c1f36';
/**
 * A bundle of attributes to splice into a tag. It sets no fill, so a shape without one of its own
 * comes out black, and a tag that uses it must not set stroke, width, join or cap again, because
 * XML forbids the same attribute twice.
 */
const line = `stroke="${ink}" stroke-width="3.4" stroke-linejoin="round" stroke-linecap="round"`;

/** A small boat with somebody or something in it; one has a name on its stern, too far away to be read. */
export function dinghy(load, { lit = false, name = false } = {}) {
    const hull = gradient([[0, lit ? '#c98a5a' : '#a58ca4'], [1, lit ? '#5a3340' : '#463c63']]);
    const glow = radial([[0, '#fff2c4', 1], [0.12, '#ffd183', 0.7], [0.45, '#ffab58', 0.2], [1, '#ffab58', 0]]);
    // Paints from back to front: glow, load, hull, then the lantern on its post. The rim sags to
    // about y 235 in the middle, so the straight bottoms of the rower (236) and the heap (238)
    // vanish behind the hull. The ripples below have an rx of 23 at either end and 31 for the two
    // in the middle.
    return `${hull.svg}${glow.svg}${lit ? `<circle cx="500" cy="130" r="118" fill="${glow.paint}"/>` : ''}${load}
        <path d="M54 214C120 244 470 244 566 204C556 282 490 326 410 332H206C120 326 74 284 54 214Z" fill="${hull.paint}" ${line}/><path d="M54 214C120 244 470 244 566 204L562 222C470 260 124 260 60 234Z" fill="#fff" fill-opacity="0.26"/><path d="M80 268C180 292 440 292 544 258" fill="none" ${line} stroke-opacity="0.5"/>
        ${name ? '<path d="M120 276h92M120 292h60" stroke="#fffdf8" stroke-width="8" stroke-linecap="round" stroke-dasharray="15 7" opacity="0.9"/>' : ''}
        ${lit ? `<path d="M500 212V96" ${line}/><path d="M484 134H516L511 98H489Z" fill="#fff0bc" ${line}/><path d="M482 98H518L500 80Z" fill="${ink}"/>` : ''}
        <g fill="#dfeaff" opacity="0.75">${times(10, i => `<ellipse cx="${84 + 52 * i}" cy="${334 + 5 * Math.sin(i * 2)}" rx="${32 - 2 * Math.abs(i - 4.5)}" ry="4"/>`)}</g>`;
}

/** Sea pinks: what a boat grows in a garden. */
export function flowers() {
    // y grows downwards, so the squared term shortens the stalks away from x 290: the first, at x
    // 96, ends at about y 152, the tenth, at x 285, at about 59. The petals sit an eighth of a
    // turn (0.785) apart around the tip and repeat its 9 * sin(i), so a change to the sway belongs
    // in both places.
    const stalk = i => { const x = 96 + 21 * i, top = 92 + 34 * Math.sin(i * 1.9) + 0.0016 * (x - 290) ** 2; return `<path d="M${x} 224Q${x + 5} ${(top + 224) / 2} ${x + 9 * Math.sin(i)} ${top}" stroke="#5f8f6a" stroke-width="6" fill="none"/><g stroke="#a8506f" stroke-width="2">${times(8, k => `<circle cx="${(x + 9 * Math.sin(i) + 14 * Math.cos(k * 0.785)).toFixed(1)}" cy="${(top + 12 * Math.sin(k * 0.785)).toFixed(1)}" r="10" fill="${(i + k) % 2 ? '#f29ab4' : '#e27a9c'}"/>`)}</g>`; };
    return `<path d="M70 226C90 178 130 196 160 184C220 168 300 190 360 178C420 172 470 184 520 214Z" fill="#3f6b52" ${line}/>${times(18, stalk)}`;
}

/**
 * The oar runs down to y 262, below the rim; its end is hidden because dinghy paints the hull
 * after the load.
 */
export function rower() {
    return `<path d="M262 236C246 176 262 146 296 142C330 146 346 176 330 236Z" fill="#3f5f86" ${line}/><path d="M268 160Q296 176 324 160L322 180Q296 192 270 180Z" fill="#d9604f" ${line}/><circle cx="296" cy="112" r="28" fill="#fbdcc4" ${line}/><path d="M266 112C256 84 268 70 276 82C276 60 292 62 296 76C304 58 318 64 314 80C330 72 336 92 326 112C316 96 278 96 266 112Z" fill="#d8d2d8" ${line}/><path d="M285 116h7M302 116h7M290 126Q297 131 304 126" stroke="${ink}" stroke-width="3.4" fill="none" stroke-linecap="round"/>
        <path d="M322 196L412 262" stroke="#d9b98c" stroke-width="8" stroke-linecap="round"/>`;
}

/** Something small under a blanket. */
export function heap() {
    const wool = gradient([[0, '#5f8a96'], [1, '#2c4d63']]);
    return `${wool.svg}<path d="M226 238C232 186 270 164 306 168C346 166 384 192 390 238Z" fill="${wool.paint}" ${line}/><path d="M246 214Q306 188 372 214" fill="none" stroke="#fff4de" stroke-width="7" opacity="0.6" stroke-dasharray="12 8"/>`;
}
