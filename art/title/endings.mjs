// Pictures of the endings of The Last Lamp, by their numbers: the keeper leaves, the boat comes again, and all of Farrow has a light on.
import { boat } from '../last-lamp/places/boat.mjs';
import * as gallery from '../last-lamp/places/gallery.mjs';
import { paint } from '../lib/picture.mjs';
import { beam, clouds, cottage, frame, glow, headland, hills, hours, lighthouse, sea, sky, stars } from '../scenery/coast.mjs';

const [, , story, pictures] = process.argv;

const coast = (hour, lamp, rower) => sky(hour) + stars(hour) + clouds(hour) + hills(hour) + sea(hour, { lamp })
    + (lamp ? beam() : '') + headland(hour) + cottage(hour) + lighthouse(hour, { lamp }) + (lamp ? glow() : '')
    + `<g transform="translate(${rower === 'orrin' ? -130 : 60} 800) scale(0.62)">${boat(true, rower)}</g>`;

const town = gallery.far(hours.night) + gallery.drift(hours.night) + gallery.bay(hours.night) + gallery.farrow(hours.night)
    + gallery.remembered() + gallery.lit();

const endings = [
    [coast(hours.dawn, 0, 'orrin'), { x: -210, y: 480, width: 1240, height: 545 }],
    [coast(hours.dusk, 1, 'chiyo'), { x: -210, y: 480, width: 1240, height: 545 }],
    [town, { x: 20, y: 270, width: 800, height: 352 }],
];
endings.forEach(([scene, area], index) =>
    paint(`${story}/endings/${index + 1}.png`, frame(scene, area), { width: 1240, height: 545, colours: 256 }));

// The evening sea is for endings of stories that have no pictures of their own.
const evening = sky(hours.dusk) + stars(hours.dusk) + clouds(hours.dusk) + hills(hours.dusk) + sea(hours.dusk);
paint(`${pictures}/Title/Horizon.png`, frame(evening, { x: -210, y: 480, width: 1240, height: 545 }), { width: 1240, height: 545, colours: 256 });
