// Things that the story puts on the stage by themselves.
import { paint } from '../lib/picture.mjs';
import { gradient, radial, times } from '../lib/draw.mjs';

const folder = `${process.argv[2]}/stage/things`;
const ink = '#2c1f36';
const line = `stroke="${ink}" stroke-width="3" stroke-linejoin="round" stroke-linecap="round"`;

draw('boat_dark', 560, 330, boat(false));
draw('boat_lit', 560, 330, boat(true));
for (const [name, label, colour, deep] of [['tea', 'TEA', '#4f8f86', '#2f6068'], ['matches', 'MATCHES', '#d9604f', '#a03c45'], ['biscuits', 'BISCUITS', '#f0b64f', '#c07f35']]) draw(`tin_${name}`, 240, 300, tin(label, colour, deep));
for (const answer of ['blank', 'no', 'yes']) draw(`form_${answer}`, 560, 760, form(answer), { density: 2 });

function draw(name, width, height, content, { density = 1.5 } = {}) {
    paint(`${folder}/${name}.png`, `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${content}</svg>`, { width: width * density, height: height * density });
}

/** A small rowing boat with a small, upright person in it. */
function boat(lit) {
    const hull = gradient([[0, lit ? '#c27a55' : '#8b7390'], [1, lit ? '#5a3340' : '#4a4068']]);
    const glow = radial([[0, '#fff2c4', 1], [0.12, '#ffd183', 0.7], [0.45, '#ffab58', 0.2], [1, '#ffab58', 0]]);
    return `${hull.svg}${glow.svg}${lit ? `<circle cx="408" cy="150" r="146" fill="${glow.paint}"/>` : ''}
        <path d="M250 222C236 176 246 150 276 146C306 150 316 176 302 222Z" fill="${lit ? '#46549a' : '#38406f'}" ${line}/><path d="M252 190H300V204H252Z" fill="#ff9650" ${line}/>
        <circle cx="276" cy="122" r="23" fill="${lit ? '#f3cfae' : '#a497b4'}" ${line}/><path d="M251 122C248 88 304 88 301 122C292 104 260 104 251 122Z" fill="#efeaf2" ${line}/><circle cx="276" cy="88" r="11" fill="#efeaf2" ${line}/>
        <path d="M264 126h8M280 126h8" stroke="#6b3f2a" stroke-width="3"/><path d="M268 134Q276 140 284 134" stroke="${ink}" stroke-width="2.4" fill="none"/>
        <path d="M298 190L392 252M304 184L398 246" stroke="#d9b98c" stroke-width="6" stroke-linecap="round"/><path d="M384 240L436 288L420 298L376 254Z" fill="#e7cfa6" ${line}/>
        <path d="M60 204C110 228 430 228 500 196C492 262 440 300 376 304H190C120 300 76 262 60 204Z" fill="${hull.paint}" ${line}/>
        <path d="M60 204C110 228 430 228 500 196L498 212C430 244 112 244 64 220Z" fill="#fff" fill-opacity="0.25"/><path d="M78 250C160 270 400 270 484 240" fill="none" ${line} stroke-opacity="0.5"/>
        ${lit ? `<path d="M408 214V116" ${line}/><path d="M394 152H422L418 118H398Z" fill="#fff0bc" ${line}/><path d="M392 118H424L408 102Z" fill="${ink}"/>` : `<path d="M408 214V116" ${line}/><path d="M394 152H422L418 118H398Z" fill="#5b6690" ${line}/><path d="M392 118H424L408 102Z" fill="${ink}"/>`}
        <g fill="#dfeaff" opacity="0.75">${times(9, i => `<ellipse cx="${70 + 52 * i}" cy="${304 + 5 * Math.sin(i * 2)}" rx="${32 - 2 * Math.abs(i - 4)}" ry="4"/>`)}</g>`;
}

/** Orrin's tins. What they hold is another matter. */
function tin(label, colour, deep) {
    const side = gradient([[0, colour], [0.25, colour], [1, deep]], { x2: 1, y2: 0 });
    const size = label.length > 5 ? 29 : 42;
    return `${side.svg}<ellipse cx="120" cy="278" rx="104" ry="14" fill="#0b1024" opacity="0.35"/>
        <path d="M28 84V258Q120 292 212 258V84Z" fill="${side.paint}" ${line}/><path d="M28 84V258Q44 266 60 270V92Z" fill="#fff" opacity="0.2"/>
        <path d="M28 128Q120 158 212 128V222Q120 252 28 222Z" fill="#fff4de" ${line}/>
        <path id="bend" d="M30 192Q120 222 210 192" fill="none"/><text font-family="M PLUS Rounded 1c" font-weight="800" font-size="${size}" fill="${ink}" text-anchor="middle" x="120" y="${206 + (size - 29) * 0.25}">${label}</text>
        <path d="M20 58V86Q120 118 220 86V58Z" fill="${side.paint}" ${line}/><path d="M20 58Q120 90 220 58Q212 28 120 26Q28 28 20 58Z" fill="${colour}" ${line}/><path d="M44 54Q70 38 120 37" stroke="#fff" stroke-width="6" stroke-linecap="round" fill="none" opacity="0.5"/>
        <circle cx="120" cy="28" r="12" fill="${deep}" ${line}/>`;
}

/** Form Twelve, with its ninth box. */
function form(answer) {
    const rule = y => `<path d="M56 ${y}H504" stroke="#b9b2c4" stroke-width="2"/>`;
    const print = (x, y, size, weight, text, colour = '#4a4560') => `<text x="${x}" y="${y}" font-family="M PLUS Rounded 1c" font-size="${size}" font-weight="${weight}" fill="${colour}">${text}</text>`;
    const pencil = {
        blank: '',
        no: '<path d="M330 618L336 580L356 616L362 578M392 584C372 586 372 616 390 616C408 616 408 584 390 584" />',
        yes: '<path d="M306 580L320 600L338 576M320 600L316 622M346 602C364 602 366 588 354 588C342 588 342 618 362 614M396 590C380 586 378 600 388 602C400 606 396 620 378 614M424 586L428 604M428 614V616"/>',
    }[answer];
    const rubbed = answer === 'yes' ? '<path d="M322 606C350 584 380 622 410 592M316 592C352 616 384 580 418 610" stroke="#cfc8da" stroke-width="13" opacity="0.5" fill="none" stroke-linecap="round"/>' : '';
    return `<path d="M30 26L528 18L540 738L22 742Z" fill="#0b1024" opacity="0.28" transform="translate(6 12)"/><path d="M26 20L532 14L538 734L20 738Z" fill="#fffdf4" ${line}/><path d="M26 20L532 14L533 70L26 76Z" fill="#3f78b5"/>
        ${print(52, 56, 27, 800, 'HARBOUR OFFICE', '#fff')}<circle cx="486" cy="44" r="17" fill="#f0b64f"/><path d="M479 54h14l-2-18h-10zM486 30v-5" fill="#fff4d8" stroke="#3c2a0d" stroke-width="2"/>
        ${print(52, 128, 34, 800, 'Form 12')}${print(52, 164, 22, 500, 'Extinguishing of a Light')}${rule(186)}
        ${print(52, 224, 19, 500, '1  Name of light')}${print(300, 224, 20, 700, 'Quillhaven')}${rule(242)}
        ${print(52, 280, 19, 500, '2  Reason')}${print(300, 280, 20, 700, 'Nobody uses it')}${rule(298)}
        ${[3, 4, 5, 6, 7, 8].map((n, i) => `${print(52 + (i % 3) * 156, 336 + 46 * Math.floor(i / 3), 18, 500, n)}<rect x="${76 + (i % 3) * 156}" y="${318 + 46 * Math.floor(i / 3)}" width="24" height="24" rx="5" fill="none" stroke="#8b8aa3" stroke-width="2.4"/><path d="M${81 + (i % 3) * 156} ${330 + 46 * Math.floor(i / 3)}l6 7 11 -14" stroke="#3f78b5" stroke-width="4" fill="none"/>`).join('')}${rule(410)}
        <rect x="44" y="430" width="474" height="212" rx="14" fill="#fff3d6" stroke="#f0b64f" stroke-width="4"/>${print(62, 470, 24, 800, '9')}${print(94, 469, 20, 700, 'Has any vessel relied on')}${print(94, 497, 20, 700, 'this light in the last')}${print(94, 525, 20, 700, 'ninety days?')}
        ${print(94, 612, 19, 500, 'Answer')}<path d="M180 622H490" stroke="#8b8aa3" stroke-width="2.4"/>${rubbed}<g fill="none" stroke="#55607a" stroke-width="6" stroke-linecap="round" stroke-linejoin="round">${pencil}</g>
        ${print(52, 694, 17, 500, 'Signed')}<path d="M120 696H330" stroke="#8b8aa3" stroke-width="2"/>${print(360, 694, 17, 500, 'Use ink.', '#d9604f')}`;
}
