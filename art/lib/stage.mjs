// Puts pictures into stage layouts: each is rendered once and named in its place.
import { frame, shown, view } from '../scenery/coast.mjs';
import { paint } from './picture.mjs';

const screenHeight = 1472;

const image = (name, layer, area) =>
    `<image path="stage/${name}.png" layer="${layer}" x="${area.x + area.width / 2}" y="${screenHeight - area.y - area.height / 2}" w="${area.width}" h="${area.height}"/>`;

export const layout = {
    node: (name, ...children) => `<node name="${name}">${children.join('')}</node>`,
    variants: (name, first, options) => `<variants name="${name}" default="${first}">${Object.entries(options).map(([option, children]) => layout.node(option, children)).join('')}</variants>`,
    moving: (path, ...children) => `<animation path="anim/${path}.xml">${children.join('')}</animation>`,
    scroll: (speed, ...children) => `<scroll speedx="${speed}">${children.join('')}</scroll>`,
    ripples: sea => `<breath heightmap="stage/ripples.png" weightRX="5" speedR="0.9" weightGX="-4" speedG="0.63" weightBY="2.2" speedB="0.47">${sea}</breath>`,

    /** A picture that is there already. */
    shared: image,

    /** The text of a layout document, a line for each element. */
    write: (...nodes) => indent(`<canvas>${nodes.join('')}</canvas>`),
};

/** What a story's folder gets: pictures by name, and the areas that they usually have. */
export function layers(folder) {
    const drawn = new Set();
    return {
        above: bottom => ({ ...shown, height: bottom - shown.y }),
        below: (y, height = shown.y + shown.height - y) => ({ ...shown, y, height }),

        /** A layer that scrolls for ever is as long as its pattern. */
        endless: bottom => ({ ...view, height: bottom - view.y }),
        soft: { density: 0.5, colours: 0 },

        /** A picture in its place: rendered once, however often the layout names it. */
        picture(name, layer, content, { area = shown, density = 1, colours = 256, ...options } = {}) {
            if (!drawn.has(name)) {
                drawn.add(name);
                paint(`${folder}/stage/${name}.png`, frame(content, area), { width: Math.round(area.width * density), height: Math.round(area.height * density), colours, ...options });
            }
            return image(name, layer, area);
        },
    };
}

function indent(text) {
    let depth = 0;
    return text.replace(/>\s*</g, '>\n<').split('\n').map(line => {
        if (line.startsWith('</')) depth--;
        const out = '  '.repeat(depth) + line;
        if (/^<[^/!?][^>]*[^/]>$/.test(line)) depth++;
        return out;
    }).join('\n') + '\n';
}
