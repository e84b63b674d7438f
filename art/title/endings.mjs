// Pictures of the endings, by their place in the list: the lamp burns on, the lamp is out, the morning after.
import { paint } from '../lib/picture.mjs';
import { beam, clouds, cottage, frame, glow, headland, hills, hours, lighthouse, sea, sky, stars } from '../scenery/coast.mjs';

const pictures = process.argv[2];
const area = { x: -190, y: 150, width: 1240, height: 545 };

const scene = (hour, lamp) => sky(hour) + stars(hour) + clouds(hour) + hills(hour) + sea(hour, { lamp })
    + (lamp ? beam() : '') + headland(hour) + cottage(hour) + lighthouse(hour, { lamp }) + (lamp ? glow() : '');

const endings = [[hours.night, 1], [hours.night, 0], [hours.dawn, 0]];
endings.forEach(([hour, lamp], index) =>
    paint(`${pictures}/Endings/ending_banner_000${index + 1}.png`, frame(scene(hour, lamp), area), { width: 1240, height: 545, colours: 256 }));
