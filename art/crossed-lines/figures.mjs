// The people of "Crossed Lines": the two on the telephone, and two acquaintances as they were twenty-eight years before.
import { beard, feelings, hair, head, light, looks, neck, rearHair, shine, words } from '../lib/people.mjs';
import * as old from '../last-lamp/wardrobe.mjs';
import * as wear from './wardrobe.mjs';

/**
 * These four rows are spread into all the figures, so a change here reaches everybody. Each row
 * holds a slot name, the part it belongs to and the options by name. The part is head or torso in
 * the other rows, but the slot's own name here. talk has one option, open, which reuses the agape
 * drawing from words, and covers.mjs sets that slot to null for figures placed in a scene.
 */
const face = [
    ['mouth', 'mouth', words],
    ['talk', 'talk', { open: words.agape }],
    ['eyes', 'eyes', looks],
    ['brows', 'brows', feelings],
];

/**
 * Option names are an agreement with covers.mjs, which picks them by slot, as in clothes:
 * 'sunday'; rename both sides together. Rows run from back to front, from rear hair to hat, so a
 * new one needs its right place: orrin's beard comes before the face rows, finn's after them. defs
 * must hold the lights that the drawings ask for by name: finn's later hair and beard pass 'grey',
 * which is why he has a light of that name beside 'hair'. His freckles are joined to the head and
 * show with it.
 */
export const figures = {
    wren: {
        defs: light('skin', '#e8b48e', '#c98a6c', [200, 640]) + light('hair', '#4a3a5c', '#231a33', [0, 620]) + light('cloth', '#c2584e', '#7d2f45', [620, 1100]) + light('coat', '#f4c35a', '#cf8c35', [620, 1100]) + light('cap', '#4f7f8c', '#2c4d63', [90, 330]),
        slots: [
            ['rearhair', 'head', { bob: rearHair('neckHigh') }],
            ['neck', 'torso', { skin: neck }],
            ['head', 'head', { skin: head }],
            ['clothes', 'torso', { jersey: old.jersey, raincoat: old.raincoat() }],
            ['cheeks', 'head', { warm: old.cheeks.warm }],
            ...face,
            ['hair', 'head', { parted: hair('sideComed') + shine }],
            ['hat', 'head', { bobble: wear.bobble }],
        ],
    },
    finn: {
        defs: light('skin', '#fbdcc4', '#eeb79c', [200, 640]) + light('hair', '#f0964a', '#b8552c', [0, 620]) + light('grey', '#d8d2d8', '#9a91a2', [0, 620]) + light('cloth', '#3f5f86', '#22355c', [620, 1100]) + light('shirt', '#fffdf8', '#d9d2e4', [620, 1100]) + light('wool', '#d9604f', '#a03c45', [600, 1000]),
        slots: [
            ['neck', 'torso', { skin: neck }],
            ['head', 'head', { skin: head + wear.freckles }],
            ['clothes', 'torso', { duffel: wear.duffel, sunday: wear.sunday }],
            ['cheeks', 'head', { warm: old.cheeks.warm }],
            ...face,
            ['beard', 'head', { later: beard('chin', 'grey') }],
            ['hair', 'head', { young: hair('spiky') + shine, later: hair('spiky', 'grey') + shine }],
        ],
    },
    chiyo: {
        defs: light('skin', '#f6d3b2', '#e0ad8a', [200, 640]) + light('hair', '#4c4560', '#25203a', [0, 620]) + light('cloth', '#46549a', '#2b2f66', [620, 1100]),
        slots: [
            ['neck', 'torso', { skin: neck }],
            ['head', 'head', { skin: head }],
            ['clothes', 'torso', { hanten: old.hanten }],
            ['cheeks', 'head', { warm: old.cheeks.warm }],
            ...face,
            ['hair', 'head', { bun: hair('bun') }],
            ['glasses', 'head', { round: old.glasses }],
        ],
    },
    orrin: {
        defs: light('skin', '#dba284', '#b97a63', [200, 640]) + light('hair', '#4b4450', '#262030', [100, 640]) + light('cloth', '#4f7f8c', '#2c4d63', [620, 1100]) + light('cap', '#39396b', '#201f40', [90, 300]),
        slots: [
            ['neck', 'torso', { skin: neck }],
            ['head', 'head', { skin: `${head}<ellipse cx="384" cy="462" rx="30" ry="22" fill="#e0503f" opacity="0.45"/>` }],
            ['clothes', 'torso', { jersey: old.jersey }],
            ['cheeks', 'head', { warm: old.cheeks.warm }],
            ['beard', 'head', { full: beard('fullBeard') }],
            ...face,
            ['hair', 'head', { combed: hair('sideComed') + shine }],
            ['hat', 'head', { cap: old.cap }],
        ],
    },
};
