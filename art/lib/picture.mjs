import { execFileSync } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { PNG } from 'pngjs';

/**
 * Renders an SVG text and writes it as a PNG.
 *
 * white: keep the alpha only and make every pixel white, so that the game can tint the picture.
 * change: a last step over the finished picture.
 * colours: reduce to that many colours, for large pictures that hide it.
 */
export function paint(path, svg, { width, height, white = false, change, colours = 0 } = {}) {
    const size = [...(width ? ['-w', width] : []), ...(height ? ['-h', height] : [])].map(String);
    const rendered = execFileSync('rsvg-convert', ['--unlimited', ...size], { input: svg, maxBuffer: 1 << 30 });
    const picture = PNG.sync.read(rendered);

    if (white) makeWhite(picture.data);
    else bleed(picture);
    change?.(picture);

    write(path, picture, colours);
    return picture;
}

export function write(path, picture, colours = 0) {
    mkdirSync(dirname(path), { recursive: true });
    let file = PNG.sync.write(picture, { deflateLevel: 9 });
    if (colours) file = execFileSync('pngquant', ['--speed', '1', '--strip', colours, '-'], { input: file, maxBuffer: 1 << 30 });
    writeFileSync(path, file);
    execFileSync('optipng', ['-quiet', '-o2', '-nc', path]);
    console.log(`${path}  ${picture.width} x ${picture.height}`);
}

/** A picture whose pixels come from a function of (x, y) in 0..1 that returns [r, g, b, a]. */
export function plot(width, height, pixel) {
    const picture = new PNG({ width, height });
    for (let y = 0; y < height; y++) {
        for (let x = 0; x < width; x++) {
            picture.data.set(pixel((x + 0.5) / width, (y + 0.5) / height), 4 * (y * width + x));
        }
    }
    return picture;
}

/** Cuts so many pixels off each side. */
export function trim(picture, edge) {
    const rest = new PNG({ width: picture.width - 2 * edge, height: picture.height - 2 * edge });
    PNG.bitblt(picture, rest, edge, edge, rest.width, rest.height, 0, 0);
    Object.assign(picture, { width: rest.width, height: rest.height, data: rest.data });
}

/** Scales the alpha so that the strongest pixel is solid: a blur leaves small shapes faint. */
export function strengthen({ data }) {
    let peak = 1;
    for (let i = 3; i < data.length; i += 4) peak = Math.max(peak, data[i]);
    for (let i = 3; i < data.length; i += 4) data[i] = Math.round(data[i] * 255 / peak);
}

function makeWhite(data) {
    for (let i = 0; i < data.length; i += 4) data.fill(255, i, i + 3);
}

/** Gives clear pixels the colour of their neighbours: filtering at an edge would pull in black otherwise. */
function bleed({ width, height, data }, reach = 4) {
    for (let round = 0; round < reach; round++) {
        const known = new Uint8Array(width * height);
        for (let i = 0; i < known.length; i++) {
            known[i] = data[4 * i + 3] || data[4 * i] || data[4 * i + 1] || data[4 * i + 2] ? 1 : 0;
        }
        for (let y = 0; y < height; y++) {
            for (let x = 0; x < width; x++) {
                const at = y * width + x;
                if (known[at]) continue;
                const from = x > 0 && known[at - 1] ? at - 1
                    : x < width - 1 && known[at + 1] ? at + 1
                    : y > 0 && known[at - width] ? at - width
                    : y < height - 1 && known[at + width] ? at + width : -1;
                if (from >= 0) data.copyWithin(4 * at, 4 * from, 4 * from + 3);
            }
        }
    }
}
