/*
 * Builds one rowing boat as a string of SVG elements with no wrapping element, so the caller has
 * to place and scale it. A lookup table supplies the body of the chosen rower, and the exported
 * function adds what both rowers share: face, oar, hull, lantern and ripples. All pieces use one
 * fixed coordinate space, and whatever is joined on later is painted on top.
 */
import { gradient, radial, times } from '../../lib/draw.mjs';

const ink = '#2c1f36';
const line = `stroke="${ink}" stroke-width="3" stroke-linejoin="round" stroke-linecap="round"`;

/** Who rows: Chiyo, small and upright, or Orrin with all that he owns. */
const rowers = {
    // The head is centred on x 276, as Orrin's is, because boat draws a single face at that spot
    // for either rower.
    chiyo: lit => `<path d="M250 222C236 176 246 150 276 146C306 150 316 176 302 222Z" fill="${lit ? '#46549a' : '#38406f'}" ${line}/><path d="M252 190H300V204H252Z" fill="#ff9650" ${line}/>
        <circle cx="276" cy="122" r="23" fill="${lit ? '#f3cfae' : '#a497b4'}" ${line}/><path d="M251 122C248 88 304 88 301 122C292 104 260 104 251 122Z" fill="#efeaf2" ${line}/><circle cx="276" cy="88" r="11" fill="#efeaf2" ${line}/>`,
    // Takes no lit argument, so these colours stay the same whether or not the lantern burns.
    orrin: () => `${[['#4f8f86', 130], ['#d9604f', 166], ['#f0b64f', 202]].map(([colour, x]) => `<path d="M${x - 15} 182V222H${x + 15}V182Z" fill="${colour}" ${line}/><path d="M${x - 15} 194h30v12h-30z" fill="#fff4de"/><path d="M${x - 17} 176h34v9h-34z" fill="${colour}" ${line}/>`).join('')}
        <path d="M240 224C226 172 240 146 276 142C312 146 326 172 312 224Z" fill="#4f7f8c" ${line}/><circle cx="276" cy="118" r="25" fill="#dba284" ${line}/><path d="M251 120C252 152 300 152 301 120C294 130 258 130 251 120Z" fill="#b9b3ba" ${line}/>
        <path d="M248 106C244 78 308 78 304 106Z" fill="#39396b" ${line}/><path d="M244 108Q276 98 308 108" fill="none" stroke="#201f40" stroke-width="8" stroke-linecap="round"/>`,
};

/** A small rowing boat with somebody in it. */
export function boat(lit, rower = 'chiyo') {
    const hull = gradient([[0, lit ? '#c27a55' : '#8b7390'], [1, lit ? '#5a3340' : '#4a4068']]);
    const glow = radial([[0, '#fff2c4', 1], [0.12, '#ffd183', 0.7], [0.45, '#ffab58', 0.2], [1, '#ffab58', 0]]);
    // The order matters: the glow lies behind the rower, and the hull follows rower and oar to
    // hide their lower ends. Its rim dips to about y 221 amidships, just above the bodies' ends at
    // 222 and 224. A rower name without an entry in the table throws here.
    return `${hull.svg}${glow.svg}${lit ? `<circle cx="408" cy="150" r="146" fill="${glow.paint}"/>` : ''}
        ${rowers[rower](lit)}
        <path d="M264 126h8M280 126h8" stroke="#6b3f2a" stroke-width="3"/><path d="M268 134Q276 140 284 134" stroke="${ink}" stroke-width="2.4" fill="none"/>
        <path d="M298 190L392 252M304 184L398 246" stroke="#d9b98c" stroke-width="6" stroke-linecap="round"/><path d="M384 240L436 288L420 298L376 254Z" fill="#e7cfa6" ${line}/>
        <path d="M60 204C110 228 430 228 500 196C492 262 440 300 376 304H190C120 300 76 262 60 204Z" fill="${hull.paint}" ${line}/>
        <path d="M60 204C110 228 430 228 500 196L498 212C430 244 112 244 64 220Z" fill="#fff" fill-opacity="0.25"/><path d="M78 250C160 270 400 270 484 240" fill="none" ${line} stroke-opacity="0.5"/>
        ${lit ? `<path d="M408 214V116" ${line}/><path d="M394 152H422L418 118H398Z" fill="#fff0bc" ${line}/><path d="M392 118H424L408 102Z" fill="${ink}"/>` : `<path d="M408 214V116" ${line}/><path d="M394 152H422L418 118H398Z" fill="#5b6690" ${line}/><path d="M392 118H424L408 102Z" fill="${ink}"/>`}
        <g fill="#dfeaff" opacity="0.75">${times(9, i => `<ellipse cx="${70 + 52 * i}" cy="${304 + 5 * Math.sin(i * 2)}" rx="${32 - 2 * Math.abs(i - 4)}" ry="4"/>`)}</g>`;
}
