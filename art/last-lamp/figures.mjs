// The people of "The Last Lamp".
import { beard, feelings, hair, head, light, looks, neck, rearHair, shine, words } from '../lib/people.mjs';
import * as wear from './wardrobe.mjs';

/**
 * Describes the four characters as data: `defs` joins their named gradients into one string, and
 * `slots` lists drawing layers as slot name, the part it belongs to, and its variants by name. The
 * order runs from what lies furthest back, such as Mira's `rearhair`, to hats and glasses, and it
 * matters: Orrin's beard comes before his mouth, Bunting's moustache after it. `words`, `looks`
 * and `feelings` are the same objects in all four, so changing one in place changes everybody.
 * `raincoat` is called, with 14 for Orrin, while the other clothes are used as they are. Keep the
 * key `sideComed` as spelled.
 */
export const figures = {
    mira: {
        defs: light('skin', '#f9d3b4', '#eab394', [200, 640]) + light('hair', '#c4703a', '#8a4423', [0, 620]) + light('cloth', '#3d5590', '#27335f', [620, 1100]) + light('coat', '#e2695a', '#ad3f4c', [620, 1100]),
        slots: [
            ['rearhair', 'head', { wavy: `<g transform="translate(0 10)">${rearHair('longWavy')}</g>` }],
            ['neck', 'torso', { skin: neck }],
            ['head', 'head', { skin: head }],
            ['clothes', 'torso', { office: wear.office, raincoat: wear.raincoat() }],
            ['cheeks', 'head', wear.cheeks],
            ['mouth', 'mouth', words],
            ['talk', 'talk', { open: words.agape }],
            ['eyes', 'eyes', looks],
            ['brows', 'brows', feelings],
            ['hair', 'head', { bun: hair('bun') + shine }],
        ],
    },
    orrin: {
        defs: light('skin', '#dba284', '#b97a63', [200, 640]) + light('hair', '#b9b3ba', '#7d7686', [100, 640]) + light('cloth', '#4f7f8c', '#2c4d63', [620, 1100]) + light('coat', '#f4c35a', '#cf8c35', [80, 1100]) + light('cap', '#39396b', '#201f40', [90, 300]),
        slots: [
            ['neck', 'torso', { skin: neck }],
            ['head', 'head', { skin: head }],
            ['clothes', 'torso', { jersey: wear.jersey, oilskin: wear.raincoat(14) }],
            ['cheeks', 'head', wear.cheeks],
            ['beard', 'head', { full: beard('fullBeard') }],
            ['mouth', 'mouth', words],
            ['talk', 'talk', { open: words.agape }],
            ['eyes', 'eyes', looks],
            ['brows', 'brows', feelings],
            ['hair', 'head', { combed: hair('sideComed') + shine }],
            ['hat', 'head', { cap: wear.cap, souwester: wear.souwester }],
        ],
    },
    chiyo: {
        defs: light('skin', '#f3cfae', '#dba784', [200, 640]) + light('hair', '#f3f0f4', '#b9b2c4', [0, 620]) + light('cloth', '#46549a', '#2b2f66', [620, 1100]) + light('safety', '#ff9650', '#dd6030', [640, 1010]),
        slots: [
            ['neck', 'torso', { skin: neck }],
            ['head', 'head', { skin: head + wear.wrinkles }],
            ['clothes', 'torso', { hanten: wear.hanten }],
            ['vest', 'torso', { orange: wear.lifejacket }],
            ['cheeks', 'head', wear.cheeks],
            ['mouth', 'mouth', words],
            ['talk', 'talk', { open: words.agape }],
            ['eyes', 'eyes', looks],
            ['brows', 'brows', feelings],
            ['hair', 'head', { bun: hair('bun') }],
            ['glasses', 'head', { round: wear.glasses }],
        ],
    },
    bunting: {
        defs: light('skin', '#f6cdb6', '#dd9f8c', [200, 640]) + light('hair', '#6a4a44', '#3d2a36', [100, 640]) + light('cloth', '#6f7f5e', '#3c4a48', [620, 1100]) + light('coat', '#7f8f6a', '#46554e', [620, 900]) + light('cap', '#4a4458', '#25223a', [60, 300]),
        slots: [
            ['neck', 'torso', { skin: neck }],
            ['head', 'head', { skin: head }],
            ['clothes', 'torso', { overcoat: wear.overcoat }],
            ['cheeks', 'head', { warm: wear.cheeks.warm }],
            ['mouth', 'mouth', words],
            ['talk', 'talk', { open: words.agape }],
            ['beard', 'head', { moustache: beard('moustacheTwirl') }],
            ['eyes', 'eyes', looks],
            ['brows', 'brows', feelings],
            ['hair', 'head', { combed: hair('sideComed') + shine }],
            ['hat', 'head', { bowler: wear.bowler }],
        ],
    },
};
