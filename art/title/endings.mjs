// Pictures of the endings of The Last Lamp, by their numbers: the keeper leaves, the boat comes again, and the lamp shines on.
import { boat } from '../last-lamp/places/boat.mjs';
import { paint, trim } from '../lib/picture.mjs';
import { beam, clouds, cottage, frame, glow, headland, hills, hours, lighthouse, sea, sky, stars } from '../scenery/coast.mjs';

const [, , story, pictures] = process.argv;

const coast = (hour, lamp, rower) => sky(hour) + stars(hour) + clouds(hour) + hills(hour) + sea(hour, { lamp })
    + (lamp ? beam() : '') + headland(hour) + cottage(hour) + lighthouse(hour, { lamp }) + (lamp ? glow() : '')
    + (rower ? `<g transform="translate(${rower === 'orrin' ? -130 : 60} 800) scale(0.62)">${boat(true, rower)}</g>` : '');

const endings = [
    [coast(hours.dawn, 0, 'orrin'), { x: -210, y: 480, width: 1240, height: 545 }],
    [coast(hours.dusk, 1, 'chiyo'), { x: -210, y: 480, width: 1240, height: 545 }],
    [coast(hours.night, 1), { x: -170, y: 70, width: 1240, height: 545 }],
];
endings.forEach(([scene, { x, y, width, height }], index) => {
    // What is blurred, such as the beam, fades at the edge of a drawing. So that edge is drawn too, and cut off.
    const edge = 40;
    const drawn = frame(scene, { x: x - edge, y: y - edge, width: width + 2 * edge, height: height + 2 * edge });
    paint(`${story}/endings/${index + 1}.png`, drawn, { width: width + 2 * edge, change: picture => trim(picture, edge), colours: 256 });
});

// The evening sea is for endings of stories that have no pictures of their own.
const evening = sky(hours.dusk) + stars(hours.dusk) + clouds(hours.dusk) + hills(hours.dusk) + sea(hours.dusk);
paint(`${pictures}/Title/Horizon.png`, frame(evening, { x: -210, y: 480, width: 1240, height: 545 }), { width: 1240, height: 545, colours: 256 });
