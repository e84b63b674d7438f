// The game's icon: the lit lamp against the evening.
import { blur, gradient, radial } from '../lib/draw.mjs';
import { paint } from '../lib/picture.mjs';
import { frame, hours, lighthouse } from '../scenery/coast.mjs';

const pictures = process.argv[2];
const area = { x: 580, y: 186, width: 240, height: 240 };
const light = radial([[0, '#fff4cf', 1], [0.25, '#ffd68c', 0.75], [0.6, '#ff9f74', 0.3], [1, '#ff9f74', 0]]);
const evening = gradient([[0, '#1b2450'], [0.4, '#43427f'], [0.72, '#96608f'], [1, '#ee9a7d']]);

const picture = `
    <clipPath id="tile"><rect x="${area.x}" y="${area.y}" width="${area.width}" height="${area.height}" rx="54"/></clipPath>
    <g clip-path="url(#tile)">
        ${evening.svg}<rect x="${area.x}" y="${area.y}" width="${area.width}" height="${area.height}" fill="${evening.paint}"/>
        ${light.svg}<circle cx="700" cy="312" r="150" fill="${light.paint}"/>
        ${blur(2, '<path d="M700 306L480 236V392L700 320ZM700 306L920 236V392L700 320Z" fill="#ffe7ae" opacity="0.8"/>')}
        ${lighthouse(hours.dusk)}
    </g>`;

for (const size of [512, 256, 64, 32]) {
    paint(`${pictures}/Icon/Icon${size}.png`, frame(picture, area), { width: size, height: size });
}
