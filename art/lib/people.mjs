// Faces and hair from "Toon Head" by Johan Melin (CC BY 4.0), in our line and colours: what all figures are put together from.
import { ink } from '../last-lamp/wardrobe.mjs';

const set = new URL('../node_modules/@dicebear/toon-head/lib/components/', import.meta.url);
const [eyes, brows, mouths, beards, hairs, rearHairs, heads, bodies] = await Promise.all(
    ['eyes', 'eyebrows', 'mouth', 'beard', 'hair', 'rearHair', 'head', 'body'].map(async name =>
        Object.values(await import(new URL(`${name}.js`, set)))[0]));

/** Colours by gradient, light from above on the left like everywhere in the story. */
export function light(id, from, to, [y1, y2] = [0, 900]) {
    return `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="230" y1="${y1}" x2="520" y2="${y2}"><stop offset="0" stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`;
}

/** A part of the set in our line and colours; hair can have a second colour by the name of its gradient. */
function part(of, name, hair = 'hair') {
    return of[name]({}, { skin: 'url(#skin)', hair: `url(#${hair})`, clothes: 'url(#cloth)' })
        .replaceAll('stroke="black"', `stroke="${ink}" stroke-width="2.6" stroke-linejoin="round"`);
}

function all(of, ...names) {
    return Object.fromEntries(names.map(name => [name, part(of, name)]));
}

/** The open eyes with their pupils moved to one side. */
function look(by) {
    return part(eyes, 'happy').replace('cx="314"', `cx="${314 + by}"`).replace('480.15', `${480.15 + by}`);
}

export const looks = { ...all(eyes, 'happy', 'wide', 'bow', 'humble', 'wink'), left: look(-9), right: look(9) };
export const feelings = { ...all(brows, 'raised', 'angry', 'happy', 'sad', 'neutral') };
export const words = { ...all(mouths, 'laugh', 'angry', 'agape', 'smile', 'sad') };
export const neck = part(bodies, 'body').replace(/v69\.45.*?556\.5z/, 'V690H336V556.5z');
export const head = part(heads, 'head');
export const hair = (name, colour) => part(hairs, name, colour);
export const rearHair = (name, colour) => part(rearHairs, name, colour);
export const beard = (name, colour) => part(beards, name, colour);

export const shine = `<path d="M262 236C286 168 340 128 400 122C350 146 312 190 298 246C288 262 258 262 262 236Z" fill="#fff" opacity="0.13"/>`;

/** One picture of a figure; choices name a display per slot, null hides it. */
export function portrait(figure, choices = {}, area = '0 0 768 1200') {
    const parts = figure.slots.map(([slot, , displays]) => {
        const choice = slot in choices ? choices[slot] : slot === 'talk' ? null : Object.keys(displays)[0];
        return choice ? displays[choice] : '';
    });
    return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${area}">${figure.defs}${parts.join('')}</svg>`;
}
