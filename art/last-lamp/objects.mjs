// Things that the story puts on the stage by themselves.
import { paint } from '../lib/picture.mjs';
import { blur, gradient, radial, times } from '../lib/draw.mjs';
import { boat } from './places/boat.mjs';

/**
 * Draws the story's loose objects as SVG and has them painted to PNG files under the folder given
 * as the first argument. The functions that draw things return pieces of SVG text; `draw` wraps
 * one in a sized root element, works out the path and passes it to `paint`. Pictures are made in
 * two rounds: some once, then the lettered ones again for each language. The current language is a
 * shared variable that `say`, `draw` and several drawings read when they run, so it must be set
 * before a picture is built, not only before it is saved.
 */
const folder = process.argv[2];
const ink = '#2c1f36';
/**
 * Outline attributes shared by most shapes. It is built from `ink` at once, so `ink` has to come
 * first, and both must be set before the first `draw` call below runs.
 */
const line = `stroke="${ink}" stroke-width="3" stroke-linejoin="round" stroke-linecap="round"`;

/** What stands on things in the story's other languages; it is the folder's name there. */
const lettering = {
    ja: {
        TEA: '紅茶', MATCHES: 'マッチ', BISCUITS: 'ビスケット', JAM: 'ジャム', 'HARBOUR OFFICE': '港湾局', HARBOUR: '港湾局', OFFICE: '',
        'Form 12': '十二号様式', 'Extinguishing of a Light': '灯火廃止届', '1  Name of light': '1  灯の名称', Quillhaven: 'クイルヘイヴン', '2  Reason': '2  理由', 'Nobody uses it': '誰も使わないため',
        'Has any vessel relied on': '過去九十日間に、', 'this light in the last': 'この灯を頼りにした', 'ninety days?': '船はあるか。', Answer: '回答', no: 'なし', yes: 'あり！', Signed: '署名', 'Use ink.': 'インクで記入',
        'Form 13': '十三号様式', 'Keeping of a Light': '灯火存続届', 'Shall this light be put out?': 'この灯を消しますか。',
        'Feb 27': '2月27日', 'Feb 28': '2月28日', 'Mar 1': '3月1日', 'Mar 2': '3月2日', 'Mar 3': '3月3日', 'Mar 4': '3月4日', 'Mar 5': '3月5日', 'Mar 6': '3月6日', 'Mar 7': '3月7日',
        'too bright': 'まぶしい', 'yellow. too yellow': '黄色い。黄色すぎる', 'LATE.': '遅い。', 'I had my coat on already.': 'もう、外套を着ていた。', 'The boat was down.': '舟もおろしてあった。', 'too bright. good.': 'まぶしい。よし。',
    },
};
let language = '';
/**
 * The English text is itself the key, so a wording changed in a drawing but not in the table
 * quietly falls back to English. Anything without an entry, such as the box numbers on the form,
 * comes back as it is.
 */
const say = text => lettering[language]?.[text] ?? text;

// `draw` and the drawing functions are declarations further down, which are ready before any line
// runs. The constants above are not, so these calls can't move above them.
draw('boat_dark', 560, 330, boat(false));
draw('boat_lit', 560, 330, boat(true));
draw('boat_keeper', 560, 330, boat(true, 'orrin'));
// The letters, the crank, the beam and the cup carry no wording, so once is enough. A drawing that
// gains a text passed through `say` has to move into the loop below.
draw('letters', 560, 420, letters());
draw('crank', 640, 640, crank());
// The slash in the name makes `draw` use the path as given instead of putting it under
// `stage/things`. Density 0.5 makes the file 360 by 650, which is enough for a soft glow.
draw('stage/gallery/search', 720, 1300, search(), { density: 0.5 });

// Pictures of options: the first of three is twice as wide. Their text lies on the lowest quarter.
draw('choice/cup', 720, 248, table(cup(), 720), { density: 2 });

// There is no `let` here on purpose: the loop assigns the shared `language`, and a local one would
// leave `say` and `draw` with the old value. A new language needs only its own entry in
// `lettering`.
for (language of ['', ...Object.keys(lettering)]) {
    for (const [name, label, colour, deep] of [['tea', 'TEA', '#4f8f86', '#2f6068'], ['matches', 'MATCHES', '#d9604f', '#a03c45'], ['biscuits', 'BISCUITS', '#f0b64f', '#c07f35']]) draw(`tin_${name}`, 240, 300, tin(label, colour, deep));
    for (const answer of ['blank', 'no', 'yes']) draw(`form_${answer}`, 560, 760, form(answer), { density: 2 });
    draw('notebook', 640, 700, notebook(), { density: 2 });
    draw('van', 560, 360, van());
    for (const answer of ['blank', 'iya']) draw(`form13_${answer}`, 560, 620, formThirteen(answer), { density: 2 });
    draw('choice/pinks', 348, 248, table(pinks()), { density: 2 });
    // The tin is 240 wide and is scaled to about 139, so a shift of 104 puts its middle at 174,
    // the centre of a 348-wide table.
    draw('choice/tea', 348, 248, table(`<g transform="translate(104 4) scale(0.58)">${tin('TEA', '#4f8f86', '#2f6068')}</g>`), { density: 2 });
}

function draw(name, width, height, content, { density = 1.5 } = {}) {
    // The drawing keeps its own units in the viewBox and `density` only changes the pixels: 560 by
    // 330 at 1.5 becomes 840 by 495. The language's folder, when one is set, goes in front of the
    // rest of the path.
    paint(`${folder}/${language && `${language}/`}${name.includes('/') ? name : `stage/things/${name}`}.png`, `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${content}</svg>`, { width: width * density, height: height * density });
}

/** The wheel that turns the lamp by hand, about its centre. */
function crank() {
    const brass = gradient([[0, '#fff0c4'], [0.35, '#f0bf62'], [0.7, '#c98a36'], [1, '#8a5720']], { x2: 0.4 });
    const wood = radial([[0, '#c98a5e'], [0.6, '#8a5236'], [1, '#54301f']], { cx: 0.36, cy: 0.32 });
    // Drawn once pointing straight up and turned about the centre in steps of 60 degrees. The
    // first spoke leads to the handle.
    const spoke = i => `<path d="M306 300L300 84H340L334 300Z" fill="${brass.paint}" ${line} transform="rotate(${60 * i} 320 320)"/>`;
    // The extra 30 degrees put the bolts halfway between the spokes, and y = 55 lies 265 from the
    // centre, on the middle of the rim.
    const bolt = i => `<circle cx="320" cy="55" r="8" fill="#fff0c4" ${line} transform="rotate(${60 * i + 30} 320 320)"/>`;
    // The rim is two strokes on one circle, ink 60 wide under brass 53, which leaves an outline of
    // 3.5 on either side. The spokes are painted over the rim, then the hub over their inner ends
    // and the wooden handle on top.
    return `${brass.svg}${wood.svg}<circle cx="320" cy="320" r="264" fill="none" stroke="${ink}" stroke-width="60"/><circle cx="320" cy="320" r="264" fill="none" stroke="${brass.paint}" stroke-width="53"/>
        <circle cx="320" cy="320" r="276" fill="none" stroke="#fff6da" stroke-width="5" opacity="0.6"/>${times(6, spoke)}${times(6, bolt)}
        <circle cx="320" cy="320" r="74" fill="${brass.paint}" ${line}/><circle cx="320" cy="320" r="40" fill="#6e4216" ${line}/><path d="M300 320h40M320 300v40" stroke="#e0a548" stroke-width="9" stroke-linecap="round"/>
        <circle cx="320" cy="58" r="55" fill="${wood.paint}" ${line}/><circle cx="320" cy="58" r="20" fill="#f0bf62" ${line}/><path d="M284 44Q294 22 316 18" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" opacity="0.55"/>`;
}

/** The lamp's beam from above to where it meets the water. It hangs from the middle of its upper edge. */
function search() {
    // Measured in the picture's own units, so both cones fade at the same heights although their
    // shapes differ. The light reaches zero at 1190, just below the curved lower edge at about
    // 1180, so no hard rim shows.
    const cone = gradient([[0, '#fff0c8', 0.55], [0.5, '#ffe2a6', 0.34], [0.86, '#ffdc9a', 0.42], [1, '#ffdc9a', 0]], { y1: 0, y2: 1190, units: 'userSpaceOnUse' });
    const pool = radial([[0, '#fff6dc', 0.95], [0.45, '#ffe4a8', 0.55], [1, '#ffd27a', 0]]);
    // A wide, heavily blurred cone lies under a narrow one, and where they overlap the beam gets
    // its brighter core. The ellipse marks the light on the water, centred where the cones' sides
    // end.
    return `${cone.svg}${pool.svg}${blur(12, `<path d="M346 0H374L556 1150Q360 1210 164 1150Z" fill="${cone.paint}"/>`)}${blur(7, `<path d="M354 0H366L470 1150Q360 1186 250 1150Z" fill="${cone.paint}"/>`)}
        <ellipse cx="360" cy="1150" rx="240" ry="62" fill="${pool.paint}"/>`;
}

/** Orrin's tins. What they hold is another matter. */
function tin(label, colour, deep) {
    const side = gradient([[0, colour], [0.25, colour], [1, deep]], { x2: 1, y2: 0 });
    // In other languages the letters share a width of 154: five characters get 30.8 each, while
    // two would get 77 and are held at 52. English has two fixed sizes, 42 for TEA and 29 for the
    // longer words.
    const size = language ? Math.min(52, 154 / say(label).length) : label.length > 5 ? 29 : 42;
    // The baseline drops by a quarter of the extra size, from 206 at size 29 to 209.25 at 42, so
    // that larger words stay centred on the label. The lid is painted after the body and covers
    // its upper edge.
    return `${side.svg}<ellipse cx="120" cy="278" rx="104" ry="14" fill="#0b1024" opacity="0.35"/>
        <path d="M28 84V258Q120 292 212 258V84Z" fill="${side.paint}" ${line}/><path d="M28 84V258Q44 266 60 270V92Z" fill="#fff" opacity="0.2"/>
        <path d="M28 128Q120 158 212 128V222Q120 252 28 222Z" fill="#fff4de" ${line}/>
        <path id="bend" d="M30 192Q120 222 210 192" fill="none"/><text font-family="M PLUS Rounded 1c" font-weight="800" font-size="${size}" fill="${ink}" text-anchor="middle" x="120" y="${206 + (size - 29) * 0.25}">${say(label)}</text>
        <path d="M20 58V86Q120 118 220 86V58Z" fill="${side.paint}" ${line}/><path d="M20 58Q120 90 220 58Q212 28 120 26Q28 28 20 58Z" fill="${colour}" ${line}/><path d="M44 54Q70 38 120 37" stroke="#fff" stroke-width="6" stroke-linecap="round" fill="none" opacity="0.5"/>
        <circle cx="120" cy="28" r="12" fill="${deep}" ${line}/>`;
}

/** Form Twelve, with its ninth box. */
function form(answer) {
    const rule = y => `<path d="M56 ${y}H504" stroke="#b9b2c4" stroke-width="2"/>`;
    // Hides the shared `print` inside this function and takes the colour as a plain sixth
    // argument, not in an options object. Calls can't be copied between the two forms unchanged.
    const print = (x, y, size, weight, text, colour = '#4a4560') => `<text x="${x}" y="${y}" font-family="M PLUS Rounded 1c" font-size="${size}" font-weight="${weight}" fill="${colour}">${say(text)}</text>`;
    // Holds plain text when a language is set, but SVG paths of handwritten strokes otherwise.
    // `written` below must choose on the same condition, or paths would land inside a text
    // element.
    const pencil = language ? say(answer === 'blank' ? '' : answer) : {
        blank: '',
        no: '<path d="M330 618L336 580L356 616L362 578M392 584C372 586 372 616 390 616C408 616 408 584 390 584" />',
        yes: '<path d="M306 580L320 600L338 576M320 600L316 622M346 602C364 602 366 588 354 588C342 588 342 618 362 614M396 590C380 586 378 600 388 602C400 606 396 620 378 614M424 586L428 604M428 614V616"/>',
    }[answer];
    // Pale smears where the `no` picture has its word, roughly x 330 to 408, as if that answer had
    // been erased before the new one. They go under the new writing.
    const rubbed = answer === 'yes' ? '<path d="M322 606C350 584 380 622 410 592M316 592C352 616 384 580 418 610" stroke="#cfc8da" stroke-width="13" opacity="0.5" fill="none" stroke-linecap="round"/>' : '';
    const written = language
        ? `<text x="392" y="614" font-family="M PLUS Rounded 1c" font-size="46" font-weight="500" fill="#55607a" text-anchor="middle" transform="rotate(-4 392 600)">${pencil}</text>`
        : `<g fill="none" stroke="#55607a" stroke-width="6" stroke-linecap="round" stroke-linejoin="round">${pencil}</g>`;
    // Boxes 3 to 8 are laid out in two rows of three, 156 apart across and 46 down: box 7 has i =
    // 4, so it stands in the second column at x 208 and y 382. The question in box 9 is three
    // separate lines because SVG text does not wrap by itself; each line is looked up on its own.
    return `<path d="M30 26L528 18L540 738L22 742Z" fill="#0b1024" opacity="0.28" transform="translate(6 12)"/><path d="M26 20L532 14L538 734L20 738Z" fill="#fffdf4" ${line}/><path d="M26 20L532 14L533 70L26 76Z" fill="#3f78b5"/>
        ${print(52, 56, 27, 800, 'HARBOUR OFFICE', '#fff')}<circle cx="486" cy="44" r="17" fill="#f0b64f"/><path d="M479 54h14l-2-18h-10zM486 30v-5" fill="#fff4d8" stroke="#3c2a0d" stroke-width="2"/>
        ${print(52, 128, 34, 800, 'Form 12')}${print(52, 164, 22, 500, 'Extinguishing of a Light')}${rule(186)}
        ${print(52, 224, 19, 500, '1  Name of light')}${print(300, 224, 20, 700, 'Quillhaven')}${rule(242)}
        ${print(52, 280, 19, 500, '2  Reason')}${print(300, 280, 20, 700, 'Nobody uses it')}${rule(298)}
        ${[3, 4, 5, 6, 7, 8].map((n, i) => `${print(52 + (i % 3) * 156, 336 + 46 * Math.floor(i / 3), 18, 500, n)}<rect x="${76 + (i % 3) * 156}" y="${318 + 46 * Math.floor(i / 3)}" width="24" height="24" rx="5" fill="none" stroke="#8b8aa3" stroke-width="2.4"/><path d="M${81 + (i % 3) * 156} ${330 + 46 * Math.floor(i / 3)}l6 7 11 -14" stroke="#3f78b5" stroke-width="4" fill="none"/>`).join('')}${rule(410)}
        <rect x="44" y="430" width="474" height="212" rx="14" fill="#fff3d6" stroke="#f0b64f" stroke-width="4"/>${print(62, 470, 24, 800, '9')}${print(94, 469, 20, 700, 'Has any vessel relied on')}${print(94, 497, 20, 700, 'this light in the last')}${print(94, 525, 20, 700, 'ninety days?')}
        ${print(94, 612, 19, 500, 'Answer')}<path d="M180 622H490" stroke="#8b8aa3" stroke-width="2.4"/>${rubbed}${written}
        ${print(52, 694, 17, 500, 'Signed')}<path d="M120 696H330" stroke="#8b8aa3" stroke-width="2"/>${print(360, 694, 17, 500, 'Use ink.', '#d9604f')}`;
}

function print(x, y, size, weight, text, { colour = '#4a4560', more = '' } = {}) {
    // The text goes through `say` and then into the markup unescaped, so wording with an ampersand
    // or an angle bracket would break the picture. `more` is inserted as raw attributes.
    return `<text x="${x}" y="${y}" font-family="M PLUS Rounded 1c" font-size="${size}" font-weight="${weight}" fill="${colour}" ${more}>${say(text)}</text>`;
}

/** Forty cards that were never posted, in their string. */
function letters() {
    // One turn in degrees for each visible sheet, from the bottom up. Six sheets are enough to
    // stand for the whole bundle.
    const roll = [-7, 4, -2, 6, -4, 2];
    // Each sheet lies 25 higher than the last and up to 10 to the side. Only the top one, i = 5,
    // gets writing and a stamp box. `front` is defined on the next line, which works because
    // `sheet` is first called after that.
    const sheet = (i, turn) => `<g transform="translate(${60 + 5 * (i % 3)} ${214 - 25 * i}) rotate(${turn} 220 80)"><rect width="430" height="150" rx="7" fill="${i % 2 ? '#fff7e6' : '#f4e6d2'}" ${line}/>${i === 5 ? front() : ''}</g>`;
    const front = () => `<path d="M36 64H210M36 88H180M36 112H226" stroke="#55607a" stroke-width="5" stroke-linecap="round"/><rect x="352" y="18" width="56" height="66" fill="none" stroke="#b9b2c4" stroke-width="3" stroke-dasharray="7 6"/>`;
    // The string and its bow come last so that they run over every sheet.
    return `<ellipse cx="282" cy="376" rx="238" ry="20" fill="#0b1024" opacity="0.35"/>${roll.map((turn, i) => sheet(i, turn)).join('')}
        <path d="M262 96C270 190 268 280 258 366M300 92C296 190 300 280 306 364" fill="none" stroke="#b64a5c" stroke-width="7"/><path d="M50 176C200 168 380 158 510 182" fill="none" stroke="#b64a5c" stroke-width="7"/>
        <path d="M280 170C230 110 196 150 222 174C240 188 264 180 280 170C296 180 330 186 344 168C362 142 320 112 280 170Z" fill="none" stroke="#d9604f" stroke-width="8" stroke-linejoin="round"/><path d="M280 172L244 226M280 172L322 224" stroke="#d9604f" stroke-width="8" stroke-linecap="round"/>`;
}

/** A page of Chiyo's: every night at nine, and what she thought of it. */
function notebook() {
    // Chooses the font by script: the handwriting font for English is used only when no language
    // is set and the text has no hiragana. That is why いや gets the Japanese font even on the
    // English page.
    const hand = text => language || /[ぁ-ん]/.test(text) ? 'font-family="Yomogi" font-size="28" stroke-width="0.9"' : 'font-family="Patrick Hand" font-size="31" stroke-width="0.5"';
    const write = (x, y, text, colour) => `<text x="${x}" y="${y}" ${hand(text)} fill="${colour}" stroke="${colour}">${say(text)}</text>`;
    // Writes one row in three columns, with the page's vertical rule at 172 between date and time.
    // Empty date and time give a line that continues the entry above.
    const pen = (y, date, time, words, colour = '#3a4a7d') => `${write(62, y, date, colour)}${write(188, y, time, colour)}${write(276, y, words, colour)}`;
    const rows = [['Feb 27', '9:00', 'too bright'], ['Feb 28', '9:00', 'too bright'], ['Mar 1', '9:00', 'いや'], ['Mar 2', '9:00', 'too bright'], ['Mar 3', '9:00', 'yellow. too yellow']];
    // Eleven ruled lines, 50 apart, take eleven rows of writing whose baselines sit about 10 above
    // them. The first five come from `rows`, at 102 to 302; the next three lie on the yellow band
    // for Mar 4, and three more follow. An added row would run off the page.
    return `<path d="M34 44L606 30L620 668L24 676Z" fill="#0b1024" opacity="0.3" transform="translate(6 14)"/><path d="M20 34L612 20L626 664L12 672Z" fill="#46549a" ${line}/><path d="M40 46L596 34L608 646L34 654Z" fill="#fffaf0" ${line}/>
        ${times(11, i => `<path d="M52 ${112 + 50 * i}L594 ${108 + 50 * i}" stroke="#c6d3ea" stroke-width="2.4"/>`)}<path d="M172 44V650" stroke="#eeb2b0" stroke-width="2.4"/>
        ${rows.map(([date, time, words], i) => pen(102 + 50 * i, date, time, words)).join('')}
        <rect x="48" y="322" width="548" height="138" rx="14" fill="#ffe9b0" opacity="0.65"/>${pen(352, 'Mar 4', '9:04', 'LATE.', '#a03c45')}${pen(402, '', '', 'I had my coat on already.')}${pen(452, '', '', 'The boat was down.')}
        ${pen(502, 'Mar 5', '9:00', 'too bright')}${pen(552, 'Mar 6', '9:00', 'too bright. good.')}${pen(602, 'Mar 7', '9:00', 'いや')}`;
}

/** Form Thirteen has one box. */
function formThirteen(answer) {
    // This `ink` is the written answer and hides the colour of the same name, though `line`
    // already contains that colour and still works. Only `iya` leaves writing; anything else gives
    // an empty box. The word is not in the table, so it stays the same in every language.
    const ink = answer === 'iya' ? `<g transform="rotate(-5 280 430)">${print(280, 470, 132, 800, 'いや', { colour: '#26356f', more: 'text-anchor="middle"' })}</g>` : '';
    // The answer is added after the box and its rule, so the large letters cross the line. Texts
    // here use the shared `print`, with colour in an options object.
    return `<path d="M30 26L528 18L540 598L22 602Z" fill="#0b1024" opacity="0.28" transform="translate(6 12)"/><path d="M26 20L532 14L538 594L20 598Z" fill="#fffdf4" ${line}/><path d="M26 20L532 14L533 70L26 76Z" fill="#3f78b5"/>
        ${print(52, 56, 27, 800, 'HARBOUR OFFICE', { colour: '#fff' })}<circle cx="486" cy="44" r="17" fill="#f0b64f"/><path d="M479 54h14l-2-18h-10zM486 30v-5" fill="#fff4d8" stroke="#3c2a0d" stroke-width="2"/>
        ${print(52, 130, 36, 800, 'Form 13')}${print(52, 168, 24, 500, 'Keeping of a Light')}<path d="M52 194H504" stroke="#b9b2c4" stroke-width="2"/>
        <rect x="44" y="220" width="474" height="300" rx="14" fill="#fff3d6" stroke="#f0b64f" stroke-width="4"/>${print(64, 268, 28, 800, '1')}${print(98, 266, 25, 700, 'Shall this light be put out?')}<path d="M96 492H470" stroke="#8b8aa3" stroke-width="2.4"/>${ink}
        ${print(52, 562, 19, 500, 'Use ink.', { colour: '#d9604f' })}`;
}

/** The van of the Harbour Office. It is small, and has been ill. */
function van() {
    const body = gradient([[0, '#5f8fc0'], [0.5, '#3f6ba3'], [1, '#27406f']]);
    const glass = gradient([[0, '#ffe3b0'], [1, '#8fa3cc']]);
    const beam = radial([[0, '#fff0bd', 0.9], [0.3, '#ffd27a', 0.35], [1, '#ffd27a', 0]]);
    // Both wheels share this drawing and differ only in x. They are painted after the body and the
    // dark sill, so they cover the lower edge of both.
    const wheel = x => `<circle cx="${x}" cy="298" r="43" fill="#221d36" ${line}/><circle cx="${x}" cy="298" r="19" fill="#c9c3d6" ${line}/>`;
    // The van faces right: the headlight's glow, centred at 508 with radius 50, ends at 558, just
    // inside the 560-wide picture. The two words of the name are looked up separately, and the
    // crossed strokes at the end lie on top of the bodywork.
    return `${body.svg}${glass.svg}${beam.svg}<ellipse cx="282" cy="336" rx="240" ry="15" fill="#0b1024" opacity="0.4"/>
        <path d="M62 288V92C62 62 80 48 108 48H372C396 48 410 56 422 76L466 156C500 162 518 178 520 206V288Z" fill="${body.paint}" ${line}/><path d="M64 176H518L520 206H63Z" fill="#f0b64f" ${line}/>
        <path d="M338 74H386C396 74 402 78 408 88L444 156H338Z" fill="${glass.paint}" ${line}/><path d="M352 150L392 78" stroke="#fff" stroke-width="8" opacity="0.5"/><path d="M326 50V286" ${line}/>
        ${print(84, 126, 30, 800, 'HARBOUR', { colour: '#fffdf8' })}${print(84, 160, 30, 800, 'OFFICE', { colour: '#fffdf8' })}<path d="M84 78h60" stroke="#fffdf8" stroke-width="5"/>
        <circle cx="508" cy="238" r="50" fill="${beam.paint}"/><circle cx="504" cy="238" r="15" fill="#fff4cf" ${line}/><path d="M56 270H528V290H56Z" fill="#2a2745" ${line}/>${wheel(148)}${wheel(430)}
        <path d="M236 218l54 -14M240 200l46 22" stroke="#f5e3c8" stroke-width="17" stroke-linecap="round"/>`;
}

/** The end of Orrin's table at dusk, with one thing on it. */
function table(thing, width = 348) {
    const wall = gradient([[0, '#39406e'], [1, '#7a5a80']]);
    const wood = gradient([[0, '#b97b58'], [1, '#6b4048']]);
    const warm = radial([[0, '#ffe2a6', 0.85], [0.5, '#ffbd78', 0.28], [1, '#ffbd78', 0]]);
    // Things are drawn for a width of 348 with their middle at 174. The final shift keeps them
    // centred on a wider table: 186 for 720, nothing for 348. The glow is painted before the table
    // top, which hides its lower part. `width` has to match the one given to `draw`.
    return `${wall.svg}${wood.svg}${warm.svg}<rect width="${width}" height="248" fill="${wall.paint}"/><circle cx="${width / 2}" cy="96" r="170" fill="${warm.paint}"/>
        <path d="M0 150H${width}V248H0Z" fill="${wood.paint}"/><path d="M0 150H${width}" stroke="#ffd9a8" stroke-width="3" opacity="0.7"/><g transform="translate(${width / 2 - 174} 0)">${thing}</g>`;
}

/** The good cup. */
function cup() {
    const glaze = gradient([[0, '#fffdf8'], [0.6, '#f0e2e0'], [1, '#b9a5bd']], { x2: 1, y2: 0 });
    // The handle is drawn twice, 20 wide in ink and 13 wide in glaze, which leaves a 3.5 outline.
    // It comes before the bowl, so the bowl covers its ends. The saucer reaches down to 176, above
    // the lowest quarter that begins at 186.
    return `${glaze.svg}${blur(3, '<path d="M150 44q-12 -14 0 -26M176 42q-12 -16 0 -30M202 44q-12 -14 0 -26" fill="none" stroke="#fff" stroke-width="6" opacity="0.7"/>')}<ellipse cx="174" cy="164" rx="82" ry="12" fill="#fff4e4" ${line}/>
        <path d="M226 82C276 70 276 138 216 136" fill="none" stroke="${ink}" stroke-width="20"/><path d="M226 82C276 70 276 138 216 136" fill="none" stroke="#f6eae6" stroke-width="13"/>
        <path d="M116 60H232C232 116 222 150 202 162H146C126 150 116 116 116 60Z" fill="${glaze.paint}" ${line}/><ellipse cx="174" cy="60" rx="58" ry="11" fill="#8a5a3c" ${line}/><path d="M119 96Q174 114 229 96L227 112Q174 130 121 112Z" fill="#3f78b5"/>`;
}

/** Sea pinks in what was a jam jar. */
function pinks() {
    // `lean` is close to x - 174, so a flower further out bends its stem further. The seven petals
    // are 0.9 radians apart, 6.3 in all, which closes the circle almost exactly.
    const flower = ([x, y, lean]) => `<path d="M${174 + lean * 0.2} 132Q${174 + lean * 0.6} 90 ${x} ${y}" fill="none" stroke="#5f8f6a" stroke-width="5"/><g stroke="#a8506f" stroke-width="2">${times(7, i => `<circle cx="${(x + 10 * Math.cos(i * 0.9)).toFixed(1)}" cy="${(y + 8 * Math.sin(i * 0.9)).toFixed(1)}" r="8" fill="${i % 2 ? '#f29ab4' : '#e27a9c'}"/>`)}</g>`;
    // The flowers are painted first and the jar over them, about half transparent, so the stems
    // show through the glass but not through the label.
    return `<ellipse cx="174" cy="168" rx="54" ry="8" fill="#1c1030" opacity="0.35"/>${[[112, 52, -60], [146, 30, -30], [180, 42, 4], [212, 26, 36], [238, 56, 62], [160, 62, -14], [204, 66, 28]].map(flower).join('')}
        <path d="M136 96H212V104C222 108 224 114 224 124V158C224 166 218 170 210 170H138C130 170 124 166 124 158V124C124 114 126 108 136 104Z" fill="#dff2ff" fill-opacity="0.55" ${line}/><path d="M126 120H222V154H126Z" fill="#fff4de" ${line}/>${print(174, 146, 25, 800, 'JAM', { colour: ink, more: 'text-anchor="middle"' })}<path d="M133 110V162" stroke="#fff" stroke-width="5" opacity="0.8"/>`;
}
