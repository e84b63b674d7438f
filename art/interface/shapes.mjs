// Rounded shapes that the game stretches as nine slices and tints.
import { paint, strengthen } from '../lib/picture.mjs';

const pictures = process.argv[2];
const scale = 3;
const middle = 2;                 // the part that stretches
const shadowReach = 48;           // how far a shadow reaches beyond its shape
const shadowSoftness = 15;

// What each radius is for stands in the table of content/Pictures/README.md.
for (const radius of [12, 20, 26, 30, 38, 40, 42, 48, 56]) {
    const side = 2 * radius + middle;
    const shape = `<rect width="${side}" height="${side}" rx="${radius}" fill="#fff"/>`;
    const outline = `<rect x="1" y="1" width="${side - 2}" height="${side - 2}" rx="${radius - 1}" fill="none" stroke="#fff" stroke-width="2"/>`;

    draw(`Round${radius}`, side, shape);
    draw(`Round${radius}Line`, side, outline);
    draw(`Round${radius}Shadow`, side + 2 * shadowReach, `
        <filter id="soft" x="-100%" y="-100%" width="300%" height="300%"><feGaussianBlur stdDeviation="${shadowSoftness}"/></filter>
        <g filter="url(#soft)" transform="translate(${shadowReach} ${shadowReach})">${shape}</g>`, { change: strengthen });
}

draw('Circle', 84, '<circle cx="42" cy="42" r="42" fill="#fff"/>');
draw('CircleLine', 84, '<circle cx="42" cy="42" r="41" fill="none" stroke="#fff" stroke-width="2"/>');
draw('Ring', 84, '<circle cx="42" cy="42" r="38" fill="none" stroke="#fff" stroke-width="8"/>');
draw('Square', 4, '<rect width="4" height="4" fill="#fff"/>');

function draw(name, side, content, options) {
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${side} ${side}">${content}</svg>`;
    paint(`${pictures}/Shapes/${name}.png`, svg, { width: side * scale, height: side * scale, white: true, ...options });
}
