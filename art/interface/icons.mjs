// Icons of the open set "Lucide", white, 40 wide at the reference size.
import { copyFileSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname } from 'node:path';
import { paint } from '../lib/picture.mjs';

const pictures = process.argv[2];
/**
 * An ES module has no require of its own, so one is made here to find the installed package
 * wherever it lies. Its folder holds both the icons and the licence. If the package is missing,
 * this line throws before anything is drawn.
 */
const set = dirname(createRequire(import.meta.url).resolve('lucide-static/package.json'));

/**
 * Each word is the name of a file in the set, and a wrong one stops the run in readFileSync. The
 * filter drops the empty string that split yields for the line break at the start.
 */
const names = `
    play pause menu check lock lock-open chevron-left chevron-right
    volume-2 log-out gem ticket gift heart bell
    x languages user book-open shopping-bag star
    external-link circle-help rotate-ccw share-2
    chevron-up chevron-down lightbulb pointer
    plus
    copy door-open key-round sailboat`
    .split(/\s+/).filter(Boolean);

for (const name of names) draw(pascal(name), icon(name));

// Filled companions for gauges and prices; thin cuts keep the inner lines of the gem readable.
draw('StarFull', icon('star').replace('fill="none"', 'fill="#fff"'));
draw('HeartFull', icon('heart').replace('fill="none"', 'fill="#fff"'));
/**
 * Closed paths score 1 and sort to the front, so the first becomes the outline to fill and the
 * others become cuts.
 */
const [outline, ...cuts] = icon('gem').match(/<path[^>]*\/>/g).sort((a, b) => silhouette(b) - silhouette(a));
draw('GemFull', `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" stroke-linejoin="round" stroke-linecap="round">
    <mask id="cut"><rect width="24" height="24" fill="#fff"/><g fill="none" stroke="#000" stroke-width="1.3">${cuts.join('')}</g></mask>
    <g mask="url(#cut)" fill="#fff" stroke="#fff" stroke-width="2">${outline}</g></svg>`);

copyFileSync(`${set}/LICENSE`, `${pictures}/Icons/LICENSE.txt`);

function icon(name) {
    return readFileSync(`${set}/icons/${name}.svg`, 'utf8').replace('currentColor', '#fff');
}

function draw(name, svg) {
    paint(`${pictures}/Icons/${name}.png`, svg, { width: 120, height: 120, white: true });
}

/**
 * \w also takes digits, so the hyphen goes in volume-2 too, which becomes Volume2.
 */
function pascal(name) {
    return name.replace(/(^|-)(\w)/g, (_, _dash, letter) => letter.toUpperCase());
}

/**
 * Counts a path as closed if its data ends in z right before the quote.
 */
function silhouette(path) {
    return /z"/i.test(path) ? 1 : 0;
}
