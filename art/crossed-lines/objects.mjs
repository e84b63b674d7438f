// Draws the things of "Crossed Lines": what rings, what was kept, and what floats.
import { blur, gradient, radial, times } from '../lib/draw.mjs';
import { paint } from '../lib/picture.mjs';
import { dinghy, flowers, heap, rower } from './places/boats.mjs';

const folder = process.argv[2];
const ink = '#2c1f36';
/**
 * A bundle of attributes to drop inside a tag. An element that uses it can't set its own stroke or
 * stroke-width as well, because XML forbids the same attribute twice.
 */
const line = `stroke="${ink}" stroke-width="3.4" stroke-linejoin="round" stroke-linecap="round"`;

// What is written on things, in the languages of the story. Without an entry it stays as it is.
const lettering = {
    ja: {
        'NOT BEFORE': '鳴るまで', 'IT RINGS': '開けるな', 'Quillhaven Light': 'クイルヘイヴン灯台', 'To whoever answers': '電話に出た人さま', 'the telephone': '', 'Came on 5 March.': '三月五日着。', 'Not for me.': 'おれ宛てではない。',
        '4 March': '三月四日', 'Warm. Fog.': '暖かい。霧。', 'On my way up. Heard a cat.': 'のぼる途中、猫の声。', 'Not a cat. Lamp. LATE.': '猫ではない。点灯。遅刻。', 'One boat. One child. One.': '舟、一艘。子供、ひとり。', 'No. 7 is on the Teeth.': '七号艇は「歯」の上。', 'Rowed for the yellow light.': '黄色い灯をめざした。', 'Will say I had the flu.': '風邪だったことにする。', '5 March': '三月五日', 'Clear.': '晴れ。',
    },
};
/**
 * Shared state: the loop further down assigns it, and say, draw, tin, letter and log read it at
 * the moment they are called.
 */
let language = '';
/**
 * A missing table or a missing entry falls back to the text itself. With ?? a translation that is
 * an empty string is kept, where || would bring the original back.
 */
const say = text => lettering[language]?.[text] ?? text;
/**
 * The text is looked up first and then goes into the markup as it is, so an ampersand or a
 * less-than sign in it would have to be written as an entity. Digits and clock times have no entry
 * and come out unchanged.
 */
const print = (x, y, size, weight, text, colour = ink, more = '') => `<text x="${x}" y="${y}" font-family="M PLUS Rounded 1c" font-size="${size}" font-weight="${weight}" fill="${colour}" ${more}>${say(text)}</text>`;

function draw(name, width, height, content, { density = 1.5 } = {}) {
    // A name with a slash is used as a path of its own, so 'lock/tag' becomes lock/tag.png, while
    // 'phone' becomes stage/things/phone.png. A language that isn't empty puts its folder in
    // front: ja/stage/things/tin.png. Density turns drawing units into pixels, so the phone's 380
    // by 460 become 570 by 690.
    paint(`${folder}/${language && `${language}/`}${name.includes('/') ? name : `stage/things/${name}`}.png`, `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${content}</svg>`, { width: width * density, height: height * density });
}

// The drawing functions stand below these calls and still work, because function declarations are
// hoisted. The constants above are not, so folder, ink, line, say and print have to stay ahead of
// the first draw.
draw('phone', 380, 460, telephone(true));
draw('phone_open', 380, 460, telephone(false));
draw('waves', 220, 130, waves());
draw('receiver', 420, 460, receiver());
draw('plate', 640, 560, plate());
draw('coin', 420, 420, coin());
draw('bundle', 480, 420, bundle());
draw('adrift', 620, 360, dinghy(heap(), { name: true }));
// These two pictures are 60 taller than adrift and move the boat down by the same 60. The boat
// keeps its distance from the lower edge, and the added room is above it.
draw('flowers', 620, 420, `<g transform="translate(0 60)">${dinghy(flowers(), { lit: true })}</g>`);
draw('lantern', 620, 420, `<g transform="translate(0 60)">${dinghy(rower(), { lit: true })}</g>`);
draw('yellow', 420, 420, yellow());
draw('wheel', 620, 620, wheel());
draw('rope', 720, 1300, rope(), { density: 1 });
// The tag is drawn first as a string and handed to chained(), which lays it over the lock.
draw('lock/tag', 720, 640, chained(tag()), { density: 2 });
draw('lock/snail', 720, 640, rusted(), { density: 2 });
// The loop assigns the shared variable itself. With const or let here a new variable would hide
// it, and each round would draw the same words to the same path. Tin, letter and log are in the
// loop because their words have entries in lettering; the other pictures are drawn once.
for (language of ['', ...Object.keys(lettering)]) {
    draw('tin', 380, 420, tin(), { density: 2 });
    draw('letter', 640, 460, letter(), { density: 2 });
    draw('log', 640, 700, log(), { density: 2 });
}

/** A telephone for a wall, older than everybody who has used it. */
function telephone(closed) {
    // A gradient comes back in two parts: svg, the definition, which has to be put into the
    // picture, and paint, which goes into a fill. Leaving out the first would leave the fill
    // without its colours.
    const black = gradient([[0, '#5a5470'], [0.3, '#3a344e'], [1, '#1b1628']], { x2: 0.7 });
    const brass = gradient([[0, '#ffe6a4'], [0.5, '#e0a24a'], [1, '#8a5530']], { x2: 1 });
    const wood = gradient([[0, '#b9784e'], [1, '#6b4040']]);
    // Drawn around x, 46 to each side. The calls with 136 and 244 put the pair evenly about 190,
    // the middle of the case and of the dial.
    const bell = x => `<path d="M${x - 46} 92C${x - 44} 44 ${x + 44} 44 ${x + 46} 92Z" fill="${brass.paint}" ${line}/><path d="M${x - 30} 78C${x - 26} 60 ${x - 12} 56 ${x - 4} 56" stroke="#fff" stroke-width="6" opacity="0.6" fill="none" stroke-linecap="round"/><circle cx="${x}" cy="52" r="7" fill="${brass.paint}" ${line}/>`;
    const handset = `<path d="M40 128C40 96 340 96 340 128L344 176C344 192 286 192 282 174L276 152C240 142 140 142 104 152L98 174C94 192 36 192 36 176Z" fill="${black.paint}" ${line}/><path d="M60 124C120 106 250 106 310 122" stroke="#fff" stroke-width="6" opacity="0.28" fill="none" stroke-linecap="round"/>`;
    // Both cords share the point 92 372 at the foot of the case. The closed one runs up to the
    // left end of the handset; the open one leaves past the left edge, since the receiver is then
    // not in this picture.
    const cord = closed
        ? `<path d="M70 186C40 250 44 330 92 372" stroke="${ink}" stroke-width="11" fill="none"/><path d="M70 186C40 250 44 330 92 372" stroke="#5a5470" stroke-width="6" fill="none" stroke-dasharray="7 5"/>`
        : `<path d="M92 372C20 380 6 300 2 250" stroke="${ink}" stroke-width="11" fill="none"/><path d="M92 372C20 380 6 300 2 250" stroke="#5a5470" stroke-width="6" fill="none" stroke-dasharray="7 5"/>`;
    // The finger holes sit 56 from the middle, 0.53 radians apart, starting at -0.9. The sine is
    // subtracted because y grows downwards, so they run anticlockwise: the first lands at about
    // 225 348, and the last, at 3.87 radians, leaves a gap at the bottom. The handset comes last,
    // so that it lies across the bells and the cradle.
    return `${black.svg}${brass.svg}${wood.svg}
        <rect x="62" y="74" width="256" height="376" rx="26" fill="#0b1024" opacity="0.3" transform="translate(6 8)"/><rect x="62" y="74" width="256" height="366" rx="26" fill="${wood.paint}" ${line}/><path d="M74 100V400" stroke="#ffd0a0" stroke-width="5" opacity="0.4"/>
        ${bell(136)}${bell(244)}
        <path d="M96 190H284L300 424H80Z" fill="${black.paint}" ${line}/><path d="M108 200L96 404" stroke="#fff" stroke-width="6" opacity="0.16"/>
        <path d="M112 168V196M268 168V196" stroke="${ink}" stroke-width="22" stroke-linecap="round"/><path d="M112 168V196M268 168V196" stroke="#e0a24a" stroke-width="14" stroke-linecap="round"/>
        <circle cx="190" cy="304" r="84" fill="${brass.paint}" ${line}/><circle cx="190" cy="304" r="76" fill="#2a2438"/>
        ${times(10, i => { const a = -0.9 + i * 0.53; return `<circle cx="${(190 + 56 * Math.cos(a)).toFixed(1)}" cy="${(304 - 56 * Math.sin(a)).toFixed(1)}" r="12.5" fill="#fff4de" ${line}/>`; })}
        <circle cx="190" cy="304" r="32" fill="#fff4de" ${line}/><path d="M178 304h24M190 292v24" stroke="#d9604f" stroke-width="5" stroke-linecap="round"/>
        ${cord}${closed ? handset : ''}`;
}

/** A voice that comes out of a telephone. */
function waves() {
    // The ends of each arc are 2r apart, which makes it exactly half a circle. Each end is also
    // lifted by a quarter of r: for r = 90 the arc starts at 20 99.5 and its top is at 9.5, still
    // inside the 130 high picture.
    return [[34, 0.95], [62, 0.7], [90, 0.4]].map(([r, strength]) => `<path d="M${110 - r} ${122 - r * 0.25}A${r} ${r} 0 0 1 ${110 + r} ${122 - r * 0.25}" fill="none" stroke="#ffdf9a" stroke-width="7" stroke-linecap="round" opacity="${strength}"/>`).join('');
}

/** The receiver, and a cord that goes nowhere. */
function receiver() {
    const black = gradient([[0, '#6a6384'], [0.35, '#3e3854'], [1, '#1b1628']], { x2: 0.6 });
    // The cord is painted first, so that the handset covers its upper end. The three short strokes
    // at 190 448 are the frayed wires; they are in the dark path and not in the dashed one. Each
    // of the two ear pieces gets five holes, from x - 22 to x + 22.
    return `${black.svg}<path d="M120 372C170 420 60 440 96 396C130 356 210 420 190 448M190 448l-9 8M190 448l2 11M190 448l10 7" stroke="${ink}" stroke-width="11" fill="none" stroke-linecap="round"/><path d="M120 372C170 420 60 440 96 396C130 356 210 420 190 448" stroke="#7b7496" stroke-width="6" fill="none" stroke-dasharray="7 5"/>
        <g transform="rotate(-38 210 210)"><path d="M34 168C30 120 390 120 386 168L392 246C392 274 314 274 310 246L304 206C264 190 156 190 116 206L110 246C106 274 28 274 28 246Z" fill="${black.paint}" ${line}/>
        <path d="M56 162C130 138 290 138 360 160" stroke="#fff" stroke-width="9" opacity="0.3" fill="none" stroke-linecap="round"/>${[69, 351].map(x => `<ellipse cx="${x}" cy="256" rx="41" ry="14" fill="#1b1628" ${line}/>${times(5, i => `<circle cx="${x - 22 + 11 * i}" cy="256" r="2.8" fill="#8b84a6"/>`)}`).join('')}</g>`;
}

/** Brass, polished every morning, under the bell that belongs to it. */
function plate() {
    const brass = gradient([[0, '#ffe9b0'], [0.35, '#e9b45c'], [0.7, '#b97b3c'], [1, '#7d4b34']], { x2: 1 });
    const bell = gradient([[0, '#fff0c0'], [0.4, '#d99b48'], [1, '#6b3f34']], { x2: 1, y2: 0 });
    // Leaves out stroke-width on purpose of reuse: each place that cuts into the brass adds its
    // own, from 4 for the border to 9 for the anchor.
    const cut = `stroke="#6b3f2a" stroke-linecap="round" fill="none"`;
    // The writing is made of bare strokes and not of print(), so one picture serves each language.
    // The dark rectangle is the plate's shadow, shifted by 8 and 10; it has to move along if the
    // plate does.
    return `${brass.svg}${bell.svg}<path d="M316 4V34" stroke="#c9b7a4" stroke-width="14"/><path d="M262 150C270 120 262 34 320 30C378 34 370 120 378 150L398 172H242Z" fill="${bell.paint}" ${line}/><path d="M284 140C290 110 286 60 306 48" stroke="#fff" stroke-width="9" opacity="0.6" fill="none" stroke-linecap="round"/><circle cx="320" cy="184" r="15" fill="#8a5530" ${line}/><path d="M320 196C322 226 310 240 318 262" stroke="#d9b98c" stroke-width="8" fill="none"/>
        <rect x="46" y="236" width="560" height="306" rx="18" fill="#0b1024" opacity="0.35"/><rect x="38" y="226" width="560" height="306" rx="18" fill="${brass.paint}" ${line}/><rect x="56" y="244" width="524" height="270" rx="10" ${cut} stroke-width="4" opacity="0.6"/>
        ${[[64, 252], [572, 252], [64, 506], [572, 506]].map(([x, y]) => `<circle cx="${x}" cy="${y}" r="10" fill="#c78c48" ${line}/><path d="M${x - 6} ${y - 4}l12 8" stroke="${ink}" stroke-width="3"/>`).join('')}
        <g ${cut} stroke-width="9"><path d="M318 284V392M284 312H352"/><circle cx="318" cy="274" r="13"/><path d="M262 356C268 390 296 402 318 404C340 402 368 390 374 356M262 356l-12 18M262 356l18 12M374 356l12 18M374 356l-18 12"/></g>
        <g ${cut} stroke-width="6" opacity="0.85"><path d="M120 300h86M136 326h64M430 300h90M440 326h62"/><path d="M150 436h130M296 436h190M196 464h90M302 464h140M250 492h136"/></g>
        <path d="M70 262L210 250M420 520L560 500" stroke="#fff" stroke-width="9" opacity="0.5" stroke-linecap="round"/>`;
}

function coin() {
    const copper = gradient([[0, '#ffcf9a'], [0.4, '#d98a54'], [1, '#7d4036']], { x2: 1 });
    // The 48 beads are 0.1309 radians apart, which is a full turn divided by 48, so another count
    // needs another step. Their radius of 163 is halfway between the inner ring at 150 and the
    // edge at 176.
    return `${copper.svg}<circle cx="216" cy="222" r="176" fill="#0b1024" opacity="0.35"/><circle cx="210" cy="210" r="176" fill="${copper.paint}" ${line}/><circle cx="210" cy="210" r="150" fill="none" stroke="#7d4036" stroke-width="6"/>${times(48, i => `<circle cx="${(210 + 163 * Math.cos(i * 0.1309)).toFixed(1)}" cy="${(210 + 163 * Math.sin(i * 0.1309)).toFixed(1)}" r="3.4" fill="#7d4036"/>`)}
        <path d="M176 290L186 160H234L244 290ZM180 156H240L232 120H188ZM196 118C196 96 224 96 224 118M160 290H260M181 216H239M178 250H242" fill="#e9a468" stroke="#7d4036" stroke-width="7" stroke-linejoin="round"/><path d="M182 138L96 112M182 144L92 150M238 138L324 112M238 144L328 150" stroke="#7d4036" stroke-width="7" stroke-linecap="round"/>
        <path d="M92 130C120 84 160 58 206 54" stroke="#fff" stroke-width="13" opacity="0.55" fill="none" stroke-linecap="round"/>`;
}

/** Red, round, not convinced. */
function face(x, y, size) {
    const skin = radial([[0, '#ffc9ac'], [0.7, '#f39a86'], [1, '#d9705f']], { cx: 0.4, cy: 0.35, r: 0.7 });
    // Everything is drawn around 0 0 and then scaled and moved, so x and y are the middle of the
    // face and are not scaled. The outlines grow as well: at size 1.2 the radius of 74 becomes
    // 88.8 and the 3.4 line about 4.1.
    return `${skin.svg}<g transform="translate(${x} ${y}) scale(${size})"><circle r="74" fill="${skin.paint}" ${line}/><path d="M-6 -72C-22 -100 14 -104 8 -78C24 -96 34 -76 14 -70" fill="none" stroke="#33274a" stroke-width="7" stroke-linecap="round"/>
        <path d="M-46 -26Q-30 -34 -14 -16M46 -26Q30 -34 14 -16" fill="none" stroke="#33274a" stroke-width="8" stroke-linecap="round"/><circle cx="-27" cy="0" r="8.5" fill="#33274a"/><circle cx="27" cy="0" r="8.5" fill="#33274a"/><circle cx="-24" cy="-3" r="3" fill="#fff"/><circle cx="30" cy="-3" r="3" fill="#fff"/>
        <ellipse cx="-48" cy="22" rx="15" ry="9" fill="#e0503f" opacity="0.5"/><ellipse cx="48" cy="22" rx="15" ry="9" fill="#e0503f" opacity="0.5"/><path d="M-17 36Q0 22 17 36" fill="none" stroke="${ink}" stroke-width="6" stroke-linecap="round"/></g>`;
}

function blanket(colour = '#4f7f8c', deep = '#2c4d63') {
    const wool = gradient([[0, colour], [1, deep]]);
    // Its place is fixed, centred near x 244, and the ellipse and face in bundle() are set to the
    // same middle. Moving one means moving the others.
    return `${wool.svg}<path d="M120 226C96 120 160 40 244 40C330 40 394 120 366 226C400 300 372 388 244 390C112 388 84 300 120 226Z" fill="${wool.paint}" ${line}/><path d="M134 246C180 300 310 300 352 246M128 306C190 352 300 352 358 306" fill="none" stroke="#fff4de" stroke-width="12" opacity="0.75" stroke-dasharray="20 12"/>`;
}

function bundle() {
    // The order tucks the child in: blanket, face, then a fold on top. The face reaches down to
    // about 255 and the fold begins near 240, so it hides the chin but leaves the mouth, at about
    // 209, in view.
    return `<ellipse cx="244" cy="392" rx="170" ry="16" fill="#0b1024" opacity="0.4"/>${blanket()}${face(244, 166, 1.2)}<path d="M150 262C190 232 300 232 340 262C330 300 160 300 150 262Z" fill="#6fa3ac" ${line}/>`;
}

/** A lantern on a rock, there to say that it is a rock. */
function yellow() {
    const glow = radial([[0, '#fff6cf', 1], [0.1, '#ffdf70', 0.85], [0.35, '#f3b53c', 0.35], [1, '#f3b53c', 0]]);
    // The glow has faded to nothing at its last stop, so the circle shows no rim. With radius 200
    // around 210 200 it just fits into the picture.
    return `${glow.svg}<circle cx="210" cy="200" r="200" fill="${glow.paint}"/>${blur(3, '<ellipse cx="210" cy="200" rx="12" ry="17" fill="#fffbe6"/>')}<path d="M130 272Q170 262 210 272T290 272M150 300Q180 292 210 300T270 300M170 328Q190 322 210 328T250 328" stroke="#ffdf70" stroke-width="6" opacity="0.5" fill="none" stroke-linecap="round"/>`;
}

/** A wheel of the trolley that number seven lies on. It has not turned since the last time. */
function wheel() {
    const wood = radial([[0, '#d9a06c'], [0.7, '#a8704c'], [1, '#6b4040']]);
    const iron = gradient([[0, '#b9b6cc'], [0.5, '#6f6a8a'], [1, '#39344f']], { x2: 1 });
    // Each spoke starts at the middle of the wheel and is turned about it by 45 degrees times its
    // index, so eight fill the circle. It reaches 234 outwards, 20 past the dark opening, and so
    // overlaps the wooden rim without a gap.
    const spoke = i => `<path d="M292 310L298 76H322L328 310Z" fill="${wood.paint}" ${line} transform="rotate(${45 * i} 310 310)"/>`;
    // The discs are stacked from large to small, and the dark one of radius 214 makes the space
    // between the spokes. The hub has to come after the spokes to hide where they meet. The 16
    // bolts are 0.3927 radians apart, a sixteenth of a turn, midway between the radii 272 and 296.
    return `${wood.svg}${iron.svg}<circle cx="310" cy="310" r="296" fill="${iron.paint}" ${line}/><circle cx="310" cy="310" r="272" fill="${wood.paint}" ${line}/><circle cx="310" cy="310" r="214" fill="#11182f" ${line}/>
        ${times(8, spoke)}${times(16, i => `<circle cx="${(310 + 284 * Math.cos(i * 0.3927)).toFixed(1)}" cy="${(310 + 284 * Math.sin(i * 0.3927)).toFixed(1)}" r="7" fill="#39344f"/>`)}
        <circle cx="310" cy="310" r="74" fill="${iron.paint}" ${line}/><circle cx="310" cy="310" r="46" fill="${wood.paint}" ${line}/><path d="M288 310h44M310 288v44" stroke="${ink}" stroke-width="7" stroke-linecap="round"/>
        <path d="M104 190C140 130 200 84 262 66" stroke="#fff" stroke-width="12" opacity="0.35" fill="none" stroke-linecap="round"/><path d="M486 470q30 -8 44 -42M470 500q44 -4 74 -56" stroke="#5f8f6a" stroke-width="12" fill="none" stroke-linecap="round"/>`;
}

/** A rope with a life ring, on its way to somebody small. */
function rope() {
    const strand = (width, colour, more = '') => `<path d="M360 0C352 300 372 620 360 922" stroke="${colour}" stroke-width="${width}" fill="none" ${more}/>`;
    const ring = (width, colour, more = '') => `<circle cx="360" cy="1060" r="110" fill="none" stroke="${colour}" stroke-width="${width}" ${more}/>`;
    // A quarter of the ring's circumference, about 172.8. A dash of 0.45 and a gap of 0.55 add up
    // to one quarter, which gives four red bands with no broken one. The offset is half a dash, so
    // the first band is centred on the circle's starting point. If the radius of 110 changes, this
    // has to change too.
    const quarter = 110 * Math.PI / 2;
    // The same line is laid several times, wide and dark first, then narrower in colour: 75 under
    // 68 leaves an ink edge of 3.5 on both sides of the ring. The wrapping at 338 908 is drawn
    // last and hides the place where rope and ring meet.
    return `${strand(24, ink)}${strand(16, '#d9b98c')}${strand(16, '#9c7646', 'stroke-dasharray="5 13" opacity="0.8"')}
        ${ring(75, ink)}${ring(68, '#fff4de')}${ring(68, '#d9604f', `stroke-dasharray="${quarter * 0.45} ${quarter * 0.55}" stroke-dashoffset="${quarter * 0.225}"`)}
        <path d="M262 1000A115 115 0 0 1 320 950" stroke="#fff" stroke-width="10" opacity="0.6" fill="none" stroke-linecap="round"/><path d="M338 908H382V996H338Z" fill="#d9b98c" ${line}/><path d="M338 930H382M338 952H382M338 974H382" stroke="#9c7646" stroke-width="5"/>`;
}

function tin() {
    const side = gradient([[0, '#8b6a9c'], [0.25, '#8b6a9c'], [1, '#4d3a68']], { x2: 1, y2: 0 });
    // Translated labels are set larger, since their ja entries have four characters against ten in
    // 'NOT BEFORE'. The second line is placed from the size: its baseline is at about 304.6 for 37
    // and at 319.5 for 50.
    const size = language ? 50 : 37;
    // The body and its label come first and the lid last, because the lid hangs over the top of
    // the body. Both lines of the label are anchored at their middle, x 190, so a longer or
    // shorter text stays centred.
    return `${side.svg}<ellipse cx="190" cy="396" rx="160" ry="18" fill="#0b1024" opacity="0.35"/><path d="M40 112V370Q190 412 340 370V112Z" fill="${side.paint}" ${line}/><path d="M40 112V370Q62 380 86 386V124Z" fill="#fff" opacity="0.2"/>
        <path d="M40 176Q190 214 340 176V316Q190 356 40 316Z" fill="#fff4de" ${line}/>${print(190, 262, size, 800, 'NOT BEFORE', ink, 'text-anchor="middle"')}${print(190, 262 + size * 1.15, size, 800, 'IT RINGS', '#d9604f', 'text-anchor="middle"')}
        <path d="M28 78V114Q190 156 352 114V78Z" fill="${side.paint}" ${line}/><path d="M28 78Q190 120 352 78Q340 38 190 34Q40 38 28 78Z" fill="#a07fb2" ${line}/><path d="M66 72Q104 50 180 48" stroke="#fff" stroke-width="8" stroke-linecap="round" fill="none" opacity="0.5"/><circle cx="190" cy="36" r="16" fill="#4d3a68" ${line}/>`;
}

/** An envelope that took its time. */
function letter() {
    const paper = gradient([[0, '#f3dfae'], [0.6, '#e2c58a'], [1, '#c39b62']], { x2: 1 });
    // Handwriting for the address: the slant is applied while language is empty and left out for
    // translations.
    const pen = (x, y, size, text) => print(x, y, size, 500, text, '#3a4a7d', language ? '' : 'font-style="italic"');
    // print() doesn't measure its text, so the second half of the note is placed by hand: x 282
    // for the untranslated words, 230 for translations. A new language with a longer first half
    // would need its own value.
    return `${paper.svg}<path d="M30 44L610 26L622 414L20 430Z" fill="#0b1024" opacity="0.32" transform="translate(6 12)"/><path d="M26 36L608 20L620 408L16 424Z" fill="${paper.paint}" ${line}/><path d="M30 40L300 210L604 24" fill="none" stroke="#9c7646" stroke-width="4" opacity="0.35"/>
        <g transform="rotate(3 520 96)"><path d="M468 44h104v112h-104Z" fill="#fff4de" stroke="#9c7646" stroke-width="3" stroke-dasharray="8 5"/><path d="M480 56h80v88h-80Z" fill="#5f8f86"/><path d="M494 108C510 84 538 84 552 104L562 94V120L552 110C538 128 510 128 494 108Z" fill="#fff4de"/></g>
        <g fill="none" stroke="#55405a" stroke-width="4" opacity="0.6"><circle cx="448" cy="112" r="44"/><path d="M396 92q16 -9 32 0t32 0 32 0M396 112q16 -9 32 0t32 0 32 0M396 132q16 -9 32 0t32 0 32 0"/></g>
        ${pen(92, 226, 38, 'Quillhaven Light')}${pen(92, 272, 30, 'To whoever answers')}${pen(92, 310, 30, 'the telephone')}
        <g transform="rotate(-2 90 380)">${print(58, 376, 25, 800, 'Came on 5 March.', '#8a3f38')}${print(language ? 230 : 282, 376, 25, 800, 'Not for me.', '#8a3f38')}</g>
        <path d="M64 70l26 -6M560 380l34 -4" stroke="#9c7646" stroke-width="5" opacity="0.4"/>`;
}

/** The keeper's weather. He never writes more than a line. */
function log() {
    // Time and words stand on either side of the margin line at 152, in columns at 66 and 168.
    const row = (y, time, words, colour = '#3a4a7d') => `${print(66, y, 25, 700, time, colour)}${print(168, y, 25, 500, words, colour)}`;
    // The page is ruled every 50 units from 112, and the text baselines at 102, 152, 202 and so on
    // sit 10 above the left end of a rule; a new entry should keep to that step. The yellow bar is
    // painted just before the row at 202, so the words stay on top of it. The underline below 452
    // has its length set by hand for translated and untranslated text.
    return `<path d="M34 44L606 30L620 668L24 676Z" fill="#0b1024" opacity="0.3" transform="translate(6 14)"/><path d="M20 34L612 20L626 664L12 672Z" fill="#4f7f8c" ${line}/><path d="M40 46L596 34L608 646L34 654Z" fill="#fffaf0" ${line}/>
        ${times(11, i => `<path d="M52 ${112 + 50 * i}L594 ${108 + 50 * i}" stroke="#c6d3ea" stroke-width="2.4"/>`)}<path d="M152 44V650" stroke="#eeb2b0" stroke-width="2.4"/>
        ${print(66, 102, 25, 800, '4 March')}${print(language ? 200 : 200, 102, 25, 500, 'Warm. Fog.', '#3a4a7d')}
        ${row(152, '9.00', 'On my way up. Heard a cat.')}<rect x="48" y="172" width="548" height="40" rx="10" fill="#ffe9b0" opacity="0.75"/>${row(202, '9.04', 'Not a cat. Lamp. LATE.', '#a03c45')}${row(252, '9.20', 'One boat. One child. One.')}${row(302, '', 'No. 7 is on the Teeth.')}${row(352, '', 'Rowed for the yellow light.')}
        ${row(452, '', 'Will say I had the flu.')}<path d="M168 464C240 458 330 470 ${language ? 420 : 440} 460" stroke="#3a4a7d" stroke-width="3" fill="none"/>${print(66, 552, 25, 800, '5 March')}${print(200, 552, 25, 500, 'Clear.', '#3a4a7d')}
        <circle cx="520" cy="560" r="48" fill="none" stroke="#b98a5a" stroke-width="7" opacity="0.35"/>`;
}

/**
 * brass is a pair of paints, first for the shackle and then for the body. The caller has to put
 * the matching definitions into the picture itself.
 */
function padlock(brass, figures) {
    // The body is drawn after the shackle and hides its ends, which reach 20 units into it. The
    // wheels are 74 apart and each figure is centred on its own at 248 + 74i. The fourth wheel
    // ends at 502, inside the inner border at 516, so a fifth would not fit.
    return `<path d="M262 306V210C262 92 458 92 458 210V306" fill="none" stroke="${ink}" stroke-width="52"/><path d="M262 306V210C262 92 458 92 458 210V306" fill="none" stroke="${brass[0]}" stroke-width="42"/><path d="M250 300V206C252 130 310 104 350 104" fill="none" stroke="#fff" stroke-width="8" opacity="0.45"/>
        <rect x="186" y="286" width="348" height="238" rx="34" fill="${brass[1]}" ${line}/><rect x="204" y="304" width="312" height="202" rx="22" fill="none" stroke="#fff" stroke-width="5" opacity="0.25"/>
        ${figures.map((figure, i) => `<rect x="${216 + 74 * i}" y="350" width="64" height="110" rx="14" fill="#fff4de" ${line}/><path d="M${218 + 74 * i} 376h60M${218 + 74 * i} 434h60" stroke="#c9b7a4" stroke-width="3"/>${print(248 + 74 * i, 427, 62, 800, figure, ink, 'text-anchor="middle"')}`).join('')}`;
}

function chain() {
    const link = (i, width, colour) => {
        // The links hang along a wave: the first is at 64 250, the second at 162 and about 270.4.
        const [x, y] = [64 + 98 * i, 250 + 26 * Math.sin(i * 0.9)];
        // Odd links are flat and long, as if seen edge on, and even ones are round. Their half
        // widths of 56 and 50 add up to more than the step of 98, so neighbours overlap. The
        // cosine tilts each link with the wave, by 8 degrees at the first and about 5 at the
        // second.
        return `<ellipse cx="${x}" cy="${y.toFixed(1)}" rx="${i % 2 ? 56 : 50}" ry="${i % 2 ? 14 : 29}" fill="none" stroke="${colour}" stroke-width="${width}" transform="rotate(${(8 * Math.cos(i * 0.9)).toFixed(1)} ${x} 250)"/>`;
    };
    // Each link gets its dark edge and its colour before the next one is drawn, so the edges stay
    // visible where links cross. Drawing the dark edges first for the whole chain would lose them
    // there.
    return times(7, i => link(i, 26, ink) + link(i, 17, '#8d8aa6'));
}

function chained(more) {
    const brass = gradient([[0, '#ffe6a4'], [0.5, '#e0a24a'], [1, '#8a5530']], { x2: 1 });
    const steel = gradient([[0, '#c9c6da'], [1, '#77739a']], { x2: 1 });
    // The chain passes behind the lock, and more goes in front of both. The steel paint is for the
    // shackle; the chain brings its own colour.
    return `${brass.svg}${steel.svg}${chain()}${padlock([steel.paint, brass.paint], ['', '', '', ''])}${more}`;
}

/** The number, as far as the goat has left it. */
function tag() {
    const wood = gradient([[0, '#f0cf9c'], [1, '#b98556']]);
    // The board's outline, with its gnawed left side, is written twice, once as a shadow shifted
    // by 5 and 9, so both copies need the same change. The string is drawn first and outside the
    // rotated group, so it doesn't turn with the board.
    return `${wood.svg}<path d="M470 300C560 300 590 360 560 430" fill="none" stroke="#d9b98c" stroke-width="9"/>
        <g transform="rotate(-5 500 520)"><path d="M372 446C392 452 380 478 402 484C386 500 410 514 392 530C414 538 398 562 416 574C402 586 414 602 400 616H660C676 616 684 608 684 594V468C684 454 676 446 660 446Z" fill="#0b1024" opacity="0.35" transform="translate(5 9)"/><path d="M372 446C392 452 380 478 402 484C386 500 410 514 392 530C414 538 398 562 416 574C402 586 414 602 400 616H660C676 616 684 608 684 594V468C684 454 676 446 660 446Z" fill="${wood.paint}" ${line}/>
        <path d="M430 470H660M424 596H650M440 500l90 -4M560 580l80 4" stroke="#8f5740" stroke-width="3" opacity="0.4"/><circle cx="560" cy="466" r="9" fill="${ink}"/>${print(492, 572, 98, 800, '0', '#8a3f38', 'text-anchor="middle"')}${print(588, 572, 98, 800, '4', '#8a3f38', 'text-anchor="middle"')}</g>`;
}

/** The same lock after twenty-eight years among sea pinks. */
function rusted() {
    const rust = gradient([[0, '#c98a5a'], [0.5, '#96583c'], [1, '#5a3034']], { x2: 1 });
    const iron = gradient([[0, '#a5765e'], [1, '#5f3f44']], { x2: 1 });
    const shell = radial([[0, '#ffe0a8'], [0.6, '#d99a5c'], [1, '#8a5530']], { cx: 0.4, cy: 0.35, r: 0.7 });
    // The stem ends at the fixed height 640 and is outside the scaled group, so size changes the
    // flower head and not the stem. Nine petals at 0.7 radians make 6.3, almost exactly one turn.
    const pink = (x, y, size = 1) => `<path d="M${x} ${y}Q${x + 8} ${y + 70} ${x - 6} 640" stroke="#4f7a5a" stroke-width="8" fill="none"/><g stroke="#a8506f" stroke-width="2.4" transform="translate(${x} ${y}) scale(${size})">${times(9, k => `<circle cx="${(19 * Math.cos(k * 0.7)).toFixed(1)}" cy="${(16 * Math.sin(k * 0.7)).toFixed(1)}" r="14" fill="${k % 2 ? '#f29ab4' : '#e27a9c'}"/>`)}</g>`;
    // The spots look scattered but come from remainders, so they are the same on each run: the
    // second is at 283 347, and their centres stay within 200 to 519 and 300 to 509, on the body
    // of the lock. The snail's shell, radius 82 around 444 396, sits over the places for the third
    // and fourth figures. The grass comes last to cover the feet of the stems.
    return `${rust.svg}${iron.svg}${shell.svg}${padlock([iron.paint, rust.paint], ['0', '9', '', ''])}
        ${times(26, i => `<circle cx="${200 + (i * 83) % 320}" cy="${300 + (i * 47) % 210}" r="${3 + i % 5}" fill="#4a2a30" opacity="0.35"/>`)}
        <path d="M356 470C352 430 384 420 420 424C470 424 520 440 556 452C580 458 590 474 574 480H372C360 480 356 478 356 470Z" fill="#e9c79c" ${line}/><path d="M556 454l14 -34M566 456l26 -24" ${line}/><circle cx="571" cy="417" r="6" fill="${ink}"/><circle cx="594" cy="430" r="6" fill="${ink}"/><path d="M560 470q9 5 15 -1" ${line} fill="none"/>
        <circle cx="444" cy="396" r="82" fill="${shell.paint}" ${line}/><path d="M444 396m0 -8c14 0 20 12 14 24c-8 16 -34 16 -44 0c-14 -24 4 -52 32 -54c40 -2 60 36 46 70c-16 36 -62 44 -92 20" fill="none" stroke="#7d4b34" stroke-width="8" stroke-linecap="round"/><path d="M392 350C408 330 428 324 446 324" stroke="#fff" stroke-width="9" opacity="0.5" fill="none" stroke-linecap="round"/>
        ${pink(96, 430)}${pink(160, 500, 0.8)}${pink(626, 470)}${pink(676, 400, 0.9)}${pink(560, 556, 0.8)}${pink(262, 566, 0.8)}${pink(40, 540, 0.9)}
        <path d="M0 640C60 596 120 604 180 612C300 590 420 614 520 604C600 594 660 600 720 632V640Z" fill="#3f6b52" ${line}/>`;
}
