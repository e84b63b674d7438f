// Soft light and shadow to tint, and rule pictures: grey values that say when each place of the screen turns.
import { plot, write } from '../lib/picture.mjs';

const pictures = process.argv[2];

shade('FadeDown', 8, 512, (x, y) => smooth(y));
shade('FadeUp', 8, 512, (x, y) => smooth(1 - y));
shade('FadeRight', 512, 8, x => smooth(x));
shade('FadeLeft', 512, 8, x => smooth(1 - x));
shade('FadeBand', 8, 512, (x, y) => smooth(Math.min(1, 4 * Math.min(y, 1 - y))));
shade('Glow', 512, 512, (x, y) => glow(2 * Math.hypot(x - 0.5, y - 0.5)));
shade('Vignette', 414, 736, (x, y) => smooth(Math.hypot(x - 0.5, (y - 0.5) * 0.9) / 0.68 - 0.25));

const aspect = 1472 / 828;
rule('Down', (x, y) => 0.8 * y + 0.2 * wave(x, 0.3));
rule('Across', (x, y) => 0.85 * x + 0.15 * wave(y * aspect, 0.7));
rule('Iris', (x, y) => Math.hypot(x - 0.5, (y - 0.45) * aspect) / Math.hypot(0.5, 0.55 * aspect));
rule('Tide', (x, y) => 0.7 * (1 - y) + 0.3 * wave(x + 0.5 * y, 0));
rule('Beam', (x, y) => {
    // The light of the lighthouse turns once around its lamp, up on the right.
    const turn = Math.atan2((y - 0.21) * aspect, x - 0.846) / (2 * Math.PI);
    return (turn + 1.5) % 1;
});
rule('Mist', (x, y) => 0.5 + 0.9 * (drift(3 * x, 3 * y * aspect) - 0.5) + 0.25 * (0.5 - y));

function shade(name, width, height, strength) {
    write(`${pictures}/Shades/${name}.png`, plot(width, height, (x, y) => [255, 255, 255, byte(strength(x, y))]));
}

function rule(name, value) {
    write(`${pictures}/Rules/${name}.png`, plot(414, 736, (x, y) => {
        const grey = byte(value(x, y));
        return [grey, grey, grey, 255];
    }));
}

function byte(value) {
    return Math.round(255 * Math.min(1, Math.max(0, value)));
}

function smooth(t) {
    const v = Math.min(1, Math.max(0, t));
    return v * v * (3 - 2 * v);
}

/** Strong in the middle with a long, soft end that reaches exactly nothing at the edge. */
function glow(distance) {
    const rest = Math.max(0, 1 - distance);
    return 0.75 * rest ** 3 + 0.25 * rest ** 12;
}

function wave(t, phase) {
    return 0.5 + 0.28 * Math.sin(2 * Math.PI * (t * 1.5 + phase)) + 0.22 * Math.sin(2 * Math.PI * (t * 3.7 + 2 * phase));
}

/** Smooth noise in five sizes. */
function drift(x, y) {
    let sum = 0, total = 0;
    for (let octave = 0, weight = 1; octave < 5; octave++, weight /= 2, x = 2 * x + 17, y = 2 * y + 31) {
        sum += weight * noise(x, y);
        total += weight;
    }
    return sum / total;
}

function noise(x, y) {
    const left = Math.floor(x), top = Math.floor(y);
    const u = smooth(x - left), v = smooth(y - top);
    const mix = (a, b, t) => a + (b - a) * t;
    return mix(
        mix(grain(left, top), grain(left + 1, top), u),
        mix(grain(left, top + 1), grain(left + 1, top + 1), u), v);
}

function grain(x, y) {
    const value = Math.sin(x * 127.1 + y * 311.7) * 43758.5453;
    return value - Math.floor(value);
}
