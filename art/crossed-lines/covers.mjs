// The title picture of "Crossed Lines", its endings, and the looks that players choose from.
import { blur } from '../lib/draw.mjs';
import { portrait } from '../lib/people.mjs';
import { paint } from '../lib/picture.mjs';
import { beam, clouds, cottage, frame, glow, headland, hills, hours, lighthouse, sea, sky, stars } from '../scenery/coast.mjs';
import { figures } from './figures.mjs';
import { box } from './places/box.mjs';
import { dinghy, flowers, heap, rower } from './places/boats.mjs';

const folder = process.argv[2];
const { night, dusk } = hours;

/** A figure inside a larger picture: its own definitions keep to it. */
function person(name, choices, [x, y, width]) {
    // The prefix joins name and x, so finn at -70 gets finn_m70_. The same figure placed twice at
    // one x in a picture would share its definitions.
    const id = `${name}_${x}_`.replaceAll('-', 'm');
    // Ids and their url(#...) references are renamed together, or a fill would point at a name
    // that is gone. The first replace touches just the outer svg tag, whose height keeps the 768
    // to 1220 proportion: width 500 gives about 794. talk stays null unless choices set it.
    return portrait(figures[name], { talk: null, ...choices }, '0 -20 768 1220')
        .replace('<svg ', `<svg x="${x}" y="${y}" width="${width}" height="${width * 1220 / 768}" `)
        .replaceAll('id="', `id="${id}`).replaceAll('url(#', `url(#${id}`);
}

/**
 * Later pieces are painted over earlier ones, so the beam passes behind the headland and the glow
 * lies in front of the lighthouse. A falsy lamp adds an empty string for both.
 */
const coast = (hour, lamp) => sky(hour) + stars(hour) + clouds(hour) + hills(hour) + sea(hour, { lamp })
    + (lamp ? beam() : '') + headland(hour) + cottage(hour) + lighthouse(hour, { lamp }) + (lamp ? glow() : '');

const young = { hair: 'young', beard: null };
const later = { hair: 'later', beard: 'later' };

/** One cord from ear to ear, with a knot in the middle that nobody tied. */
const cord = (width, colour, more = '') => `<path d="M250 1130C250 1300 90 1250 150 1120C210 1000 330 1180 414 1060C500 940 360 900 414 830C470 760 560 880 470 940C400 990 420 1120 560 1090C700 1060 740 1240 640 1290" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" ${more}/>`;
/**
 * One cord path is laid three times: a blurred glow, a dark edge of 13 and a dashed core of 8. The
 * figures follow, so they lie over it.
 */
const title = coast(night, 1)
    + blur(9, cord(26, '#ffc96a', 'opacity="0.5"')) + cord(13, '#2c1f36') + cord(8, '#f0b64f', 'stroke-dasharray="11 6"')
    + person('finn', { ...young, mouth: 'smile', eyes: 'right', brows: 'happy' }, [-70, 800, 500])
    + person('wren', { hat: 'bobble', mouth: 'smile', eyes: 'left', brows: 'raised' }, [400, 800, 500]);
paint(`${folder}/title.png`, frame(title, { x: 0, y: 0, width: 828, height: 1472 }), { width: 1242, height: 2208, colours: 256 });

/**
 * 1240 by 545 units go to as many pixels, so the scenery has to reach from x -210 to 1030.
 */
const wide = { x: -210, y: 480, width: 1240, height: 545 };
const afloat = (boat, x, y, size) => `<g transform="translate(${x} ${y}) scale(${size})">${boat}</g>`;
const endings = [
    coast(night, 1) + afloat(dinghy(heap(), { name: true }), 20, 770, 0.6),
    coast(night, 1) + afloat(dinghy(rower(), { lit: true }), 230, 690, 0.42) + afloat(dinghy(flowers(), { lit: true }), -130, 760, 0.66),
    coast(dusk, 1) + `<g transform="translate(-190 250)">${box(dusk)}</g>`
        + person('wren', { hat: 'bobble', mouth: 'laugh', eyes: 'bow', brows: 'happy' }, [110, 560, 420])
        + person('finn', { ...later, mouth: 'laugh', eyes: 'bow', brows: 'happy' }, [410, 570, 420]),
];
endings.forEach((scene, index) => paint(`${folder}/endings/${index + 1}.png`, frame(scene, wide), { width: 1240, height: 545, colours: 256 }));

/**
 * Position in the list becomes the file number, so the raincoat is wren's style_1; a look put in
 * front would renumber the rest.
 */
const looks = {
    wren: [{ clothes: 'jersey', hat: 'bobble', mouth: 'smile' }, { clothes: 'raincoat', hat: null, mouth: 'smile' }],
    finn: [{ ...young, clothes: 'duffel' }, { ...young, clothes: 'sunday' }],
};
for (const [name, choices] of Object.entries(looks)) {
    choices.forEach((look, index) => paint(`${folder}/figures/${name}/style_${index}.png`, portrait(figures[name], look, '-32 -10 832 1177'), { width: 1060, height: 1500 }));
}
