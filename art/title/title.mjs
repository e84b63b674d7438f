// The title picture in layers, so that the clouds can drift, the lamp can breathe and the reeds can sway.
import { figures } from '../last-lamp/figures.mjs';
import { portrait } from '../lib/people.mjs';
import { paint } from '../lib/picture.mjs';
import { beam, clouds, cottage, foreground, frame, glow, headland, hills, hours, lighthouse, sea, shown, sky, stars } from '../scenery/coast.mjs';

const pictures = process.argv[2];
const hour = hours.dusk;

layer('Sky', sky(hour), { density: 0.5 });
layer('Stars', stars(hour), { white: true });
layer('Clouds', clouds(hour), { colours: 256 });
layer('Sea', hills(hour) + sea(hour, { lamp: 1 }), { area: { ...shown, y: 720, height: 796 }, colours: 256 });
layer('Headland', headland(hour) + cottage(hour), { area: { x: 400, y: 640, width: 664, height: 876 }, density: 1.5, colours: 256 });
layer('Beam', beam(), { density: 0.5 });
layer('Lighthouse', lighthouse(hour), { area: { x: 590, y: 160, width: 220, height: 740 }, density: 3, colours: 256 });
layer('Glow', glow(), { area: { x: 370, y: -18, width: 660, height: 660 } });
paint(`${pictures}/Title/Mira.png`, portrait(figures.mira, { eyes: 'right', mouth: 'smile', brows: 'happy' }, '0 -10 768 1100'), { width: 1536, height: 2200 });
layer('Reeds', foreground(hour), { area: { ...shown, y: 1080, height: 436 }, colours: 64 });

/** One layer; the area that it covers and its density stand in the table of content/Pictures/README.md. */
function layer(name, content, { area = shown, density = 1, ...options } = {}) {
    paint(`${pictures}/Title/${name}.png`, frame(content, area), { width: Math.round(area.width * density), height: Math.round(area.height * density), ...options });
}
