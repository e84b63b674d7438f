// Icons of the open set "Lucide", white, 40 wide at the reference size.
import { copyFileSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname } from 'node:path';
import { paint } from '../lib/picture.mjs';

const pictures = process.argv[2];
const set = dirname(createRequire(import.meta.url).resolve('lucide-static/package.json'));

const names = `
    play pause menu x check plus minus ellipsis lock lock-open
    chevron-left chevron-right chevron-up chevron-down arrow-left arrow-right
    volume-2 volume-1 volume-x music settings languages log-out house
    rotate-ccw refresh-cw fast-forward skip-forward undo-2 history
    message-circle message-square-text scroll-text book-open bookmark list film
    info circle-question-mark triangle-alert wifi-off loader-circle download
    gem ticket coins shopping-bag gift trophy award star heart heart-crack
    clock timer hourglass key-round lightbulb sparkles flag
    user users user-round-search hand shirt pencil search trash-2
    share-2 copy link mail bell globe eye eye-off sun moon anchor ship map-pin send`
    .split(/\s+/).filter(Boolean);

for (const name of names) draw(pascal(name), icon(name));

// Filled companions for gauges, prices and favourites; thin cuts keep the inner lines readable.
for (const name of ['heart', 'star', 'bookmark', 'play', 'pause', 'bell', 'flag']) {
    draw(`${pascal(name)}Full`, icon(name).replace('fill="none"', 'fill="#fff"'));
}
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

function pascal(name) {
    return name.replace(/(^|-)(\w)/g, (_, _dash, letter) => letter.toUpperCase());
}

function silhouette(path) {
    return /z"/i.test(path) ? 1 : 0;
}
