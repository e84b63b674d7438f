// Renders the places that "Crossed Lines" adds to the bay: the quay of Farrow, its hill with all windows lit, and a foggy night on the water.
import { writeFileSync } from 'node:fs';
import { mix } from '../lib/draw.mjs';
import * as gallery from '../last-lamp/places/gallery.mjs';
import { deck } from '../last-lamp/places/pier.mjs';
import * as water from '../last-lamp/places/water.mjs';
import { layout, layers } from '../lib/stage.mjs';
import * as coast from '../scenery/coast.mjs';
import { box } from './places/box.mjs';

const folder = process.argv[2];
const { hours, shown } = coast;
const hour = hours.night;
const { picture, above, below, soft, endless } = layers(folder);
const { node, variants, moving, scroll, ripples, shared } = layout;

const footlight = shared('footlight', 'shade', below(800));

/** Quillhaven as one sees it from Farrow: small, and dark until nine. */
const opposite = lamp => `<g transform="translate(-205 252)">${water.headlandFar(lamp)}</g>`;

const quay = node('quay',
    picture('quay/sky', 'sky', coast.sky(hour) + coast.stars(hour), soft),
    scroll(0.0012, shared('harbour/night_clouds', 'far', endless(780))),
    ripples(picture('quay/sea', 'far', coast.hills(hour, { seed: 5, lights: 6 }) + coast.sea(hour), { area: below(700, 560), density: 0.75 })),
    variants('time', 'then', {
        then: picture('quay/quillhaven_dark', 'far', opposite('off'), { area: { x: 180, y: 560, width: 884, height: 300 } }),
        later: picture('quay/quillhaven_lit', 'far', opposite('on'), { area: { ...shown, y: 380, height: 480 } }),
    }),
    picture('quay/deck', 'near', deck(hour, { lantern: 0 }), { area: below(990) }),
    picture('quay/box', 'near', box(hour), { area: { x: -60, y: 250, width: 520, height: 930 }, density: 1.5 }),
    footlight);

/** The hill over the quay on an evening when everybody is at home. */
const close = content => `<g transform="translate(414 640) scale(1.72) translate(-414 -500)">${content}</g>`;
const hill = node('hill',
    picture('hill/sky', 'sky', close(gallery.far(hour) + gallery.drift(hour)), soft),
    picture('hill/farrow', 'far', close(gallery.bay(hour) + gallery.farrow(hour) + gallery.remembered() + gallery.lit()), { area: { ...shown, y: 230, height: 1286 } }),
    footlight);

const ridge = (name, y, { depth = 300, ...options }) => moving(`swell_${name}`, picture(`bay/${name}`, name === 'near' ? 'near' : 'mid', water.ridge(y, { foam: '#9fb4da', ...options }), { area: below(y - options.height - 12, 2.4 * options.height + depth), density: 0.75 }));
const bay = node('bay',
    shared('quay/sky', 'sky', shown),
    variants('lamp', 'off', Object.fromEntries(['on', 'off'].map(lamp => [lamp, shared(`sea/headland_${lamp}`, 'far', { ...shown, y: 130, height: 560 })]))),
    ridge('far', 590, { seed: 3, height: 5, colour: mix(hour.sea[0][1], hour.sea[2][1], 0.4), deep: hour.sea[2][1], density: 2 }),
    ridge('middle', 690, { seed: 5, height: 12, colour: hour.sea[1][1], deep: '#1b2a52', density: 1.4 }),
    // Beside the boat one looks down to the water under its rim.
    ridge('near', 850, { depth: 500, seed: 8, height: 22, colour: '#304272', deep: hour.sea[3][1] }),
    footlight,
    moving('heave', shared('sea/boat', 'front', { x: -300, y: 960, width: 1430, height: 556 })));

writeFileSync(`${folder}/stage/farrow.xml`, layout.write(quay, hill, bay));
