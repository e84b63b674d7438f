// The people of "The Last Lamp": faces and hair from "Toon Head" by Johan Melin (CC BY 4.0), recoloured, with clothes of our own.
import * as wear from './wardrobe.mjs';

const set = new URL('../node_modules/@dicebear/toon-head/lib/components/', import.meta.url);
const [eyes, brows, mouths, beards, hairs, rearHairs, heads, bodies] = await Promise.all(
    ['eyes', 'eyebrows', 'mouth', 'beard', 'hair', 'rearHair', 'head', 'body'].map(async name =>
        Object.values(await import(new URL(`${name}.js`, set)))[0]));

/** Colours by gradient, light from above on the left like everywhere in the story. */
function light(id, from, to, [y1, y2] = [0, 900]) {
    return `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="230" y1="${y1}" x2="520" y2="${y2}"><stop offset="0" stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`;
}

const paints = { skin: 'url(#skin)', hair: 'url(#hair)', clothes: 'url(#cloth)' };

/** A part of the set in our line and colours. */
function part(of, name) {
    return of[name]({}, paints).replaceAll('stroke="black"', `stroke="${wear.ink}" stroke-width="2.6" stroke-linejoin="round"`);
}

function all(of, ...names) {
    return Object.fromEntries(names.map(name => [name, part(of, name)]));
}

const looks = {
    ...all(eyes, 'happy', 'wide', 'bow', 'humble', 'wink'),
    left: look(-9), right: look(9),
};

/** The open eyes with their pupils moved to one side. */
function look(by) {
    return part(eyes, 'happy').replace('cx="314"', `cx="${314 + by}"`).replace('480.15', `${480.15 + by}`);
}

const feelings = { ...all(brows, 'raised', 'angry', 'happy', 'sad', 'neutral') };
const words = { ...all(mouths, 'laugh', 'angry', 'agape', 'smile', 'sad') };
const neck = part(bodies, 'body').replace(/v69\.45.*?556\.5z/, 'V690H336V556.5z');

const shine = `<path d="M262 236C286 168 340 128 400 122C350 146 312 190 298 246C288 262 258 262 262 236Z" fill="#fff" opacity="0.13"/>`;

export const figures = {
    mira: {
        defs: light('skin', '#f9d3b4', '#eab394', [200, 640]) + light('hair', '#c4703a', '#8a4423', [0, 620]) + light('cloth', '#3d5590', '#27335f', [620, 1100]) + light('coat', '#e2695a', '#ad3f4c', [620, 1100]),
        slots: [
            ['rearhair', 'head', { wavy: `<g transform="translate(0 10)">${part(rearHairs, 'longWavy')}</g>` }],
            ['neck', 'torso', { skin: neck }],
            ['head', 'head', { skin: part(heads, 'head') }],
            ['clothes', 'torso', { office: wear.office, raincoat: wear.raincoat() }],
            ['cheeks', 'head', wear.cheeks],
            ['mouth', 'mouth', words],
            ['talk', 'talk', { open: words.agape }],
            ['eyes', 'eyes', looks],
            ['brows', 'brows', feelings],
            ['hair', 'head', { bun: part(hairs, 'bun') + shine }],
        ],
    },
    orrin: {
        defs: light('skin', '#dba284', '#b97a63', [200, 640]) + light('hair', '#b9b3ba', '#7d7686', [100, 640]) + light('cloth', '#4f7f8c', '#2c4d63', [620, 1100]) + light('coat', '#f4c35a', '#cf8c35', [80, 1100]) + light('cap', '#39396b', '#201f40', [90, 300]),
        slots: [
            ['neck', 'torso', { skin: neck }],
            ['head', 'head', { skin: part(heads, 'head') }],
            ['clothes', 'torso', { jersey: wear.jersey, oilskin: wear.raincoat(14) }],
            ['cheeks', 'head', wear.cheeks],
            ['beard', 'head', { full: part(beards, 'fullBeard') }],
            ['mouth', 'mouth', words],
            ['talk', 'talk', { open: words.agape }],
            ['eyes', 'eyes', looks],
            ['brows', 'brows', feelings],
            ['hair', 'head', { combed: part(hairs, 'sideComed') + shine }],
            ['hat', 'head', { cap: wear.cap, souwester: wear.souwester }],
        ],
    },
    chiyo: {
        defs: light('skin', '#f3cfae', '#dba784', [200, 640]) + light('hair', '#f3f0f4', '#b9b2c4', [0, 620]) + light('cloth', '#46549a', '#2b2f66', [620, 1100]) + light('safety', '#ff9650', '#dd6030', [640, 1010]),
        slots: [
            ['neck', 'torso', { skin: neck }],
            ['head', 'head', { skin: part(heads, 'head') + wear.wrinkles }],
            ['clothes', 'torso', { hanten: wear.hanten }],
            ['vest', 'torso', { orange: wear.lifejacket }],
            ['cheeks', 'head', wear.cheeks],
            ['mouth', 'mouth', words],
            ['talk', 'talk', { open: words.agape }],
            ['eyes', 'eyes', looks],
            ['brows', 'brows', feelings],
            ['hair', 'head', { bun: part(hairs, 'bun') }],
            ['glasses', 'head', { round: wear.glasses }],
        ],
    },
    bunting: {
        defs: light('skin', '#f6cdb6', '#dd9f8c', [200, 640]) + light('hair', '#6a4a44', '#3d2a36', [100, 640]) + light('cloth', '#6f7f5e', '#3c4a48', [620, 1100]) + light('coat', '#7f8f6a', '#46554e', [620, 900]) + light('cap', '#4a4458', '#25223a', [60, 300]),
        slots: [
            ['neck', 'torso', { skin: neck }],
            ['head', 'head', { skin: part(heads, 'head') }],
            ['clothes', 'torso', { overcoat: wear.overcoat }],
            ['cheeks', 'head', { warm: wear.cheeks.warm }],
            ['mouth', 'mouth', words],
            ['talk', 'talk', { open: words.agape }],
            ['beard', 'head', { moustache: part(beards, 'moustacheTwirl') }],
            ['eyes', 'eyes', looks],
            ['brows', 'brows', feelings],
            ['hair', 'head', { combed: part(hairs, 'sideComed') + shine }],
            ['hat', 'head', { bowler: wear.bowler }],
        ],
    },
};

/** One picture of a figure, for the title and for looking at it; choices name a display per slot, null hides it. */
export function portrait(name, choices = {}, area = '0 0 768 1200') {
    const figure = figures[name];
    const parts = figure.slots.map(([slot, , displays]) => {
        const choice = slot in choices ? choices[slot] : slot === 'talk' ? null : Object.keys(displays)[0];
        return choice ? displays[choice] : '';
    });
    return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${area}">${figure.defs}${parts.join('')}</svg>`;
}
