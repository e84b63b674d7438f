import { execFileSync } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';

export const rate = 44100;

/** A piece of stereo sound that others are mixed into. */
export function silence(seconds) {
    const length = Math.round(seconds * rate);
    return [new Float32Array(length), new Float32Array(length)];
}

/** Mixes a mono sound in, at a time and a place between left (-1) and right (1). */
export function mix(into, sound, { at = 0, gain = 1, pan = 0 } = {}) {
    const start = Math.round(at * rate);
    const angle = (pan + 1) * Math.PI / 4;
    const sides = [gain * Math.cos(angle) * Math.SQRT2, gain * Math.sin(angle) * Math.SQRT2];
    for (let side = 0; side < 2; side++) {
        const end = Math.min(sound.length, into[side].length - start);
        for (let i = 0; i < end; i++) into[side][start + i] += sides[side] * sound[i];
    }
}

/** A body that was struck: partials of [frequency ratio, gain, seconds until silent]. */
export function strike(frequency, partials, { attack = 0.001 } = {}) {
    const sound = new Float32Array(Math.round(rate * Math.max(...partials.map(p => p[2]))));
    for (const [ratio, gain, seconds] of partials) {
        const step = 2 * Math.PI * frequency * ratio / rate;
        const fall = Math.log(0.001) / (seconds * rate);
        const end = Math.min(sound.length, seconds * rate);
        for (let i = 0; i < end; i++) sound[i] += gain * Math.exp(fall * i) * Math.sin(step * i);
    }
    return shape(sound, t => Math.min(1, t / attack));
}

/** White noise that is the same each time it is made. */
export function noise(seconds, seed = 1) {
    const sound = new Float32Array(Math.round(seconds * rate));
    let state = seed * 2654435761 >>> 0;
    for (let i = 0; i < sound.length; i++) {
        state = Math.imul(state, 1664525) + 1013904223 >>> 0;
        sound[i] = state / 2147483648 - 1;
    }
    return sound;
}

/** Multiplies a sound with a curve over its time in seconds. */
export function shape(sound, curve) {
    for (let i = 0; i < sound.length; i++) sound[i] *= curve(i / rate);
    return sound;
}

/** A resonant filter; type is "low", "high" or "band", the frequency a number or a function of the time. */
export function filter(sound, type, frequency, resonance = 0.7) {
    const out = new Float32Array(sound.length);
    const at = typeof frequency === 'function' ? frequency : () => frequency;
    let low = 0, band = 0;
    for (let i = 0; i < sound.length; i++) {
        // State-variable filter, solved without delay so that it stays stable at every frequency.
        const g = Math.tan(Math.PI * Math.min(at(i / rate), 0.45 * rate) / rate);
        const k = 1 / resonance;
        const high = (sound[i] - (g + k) * band - low) / (1 + g * (g + k));
        const middle = band + g * high;
        const bottom = low + g * middle;
        band = middle + g * high;
        low = bottom + g * middle;
        out[i] = type === 'low' ? bottom : type === 'high' ? high : middle;
    }
    return out;
}

/** Closes a sound into a circle: its last part is blended under its beginning, which makes it that much shorter. */
export function circle(sound, seconds) {
    const join = Math.round(seconds * rate);
    return sound.map(side => {
        const round = side.slice(join);
        for (let i = 0; i < join; i++) {
            const t = i / join;
            const at = round.length - join + i;
            round[at] = round[at] * Math.cos(t * Math.PI / 2) + side[i] * Math.sin(t * Math.PI / 2);
        }
        return round;
    });
}

/**
 * Writes stereo sound as Ogg Vorbis, its loudest sample at the given level in decibels.
 * effects are passed to sox, such as a little room; a sound that repeats is put through them in its second round,
 * so that they have no beginning and no end either.
 */
export function save(path, sound, { level = -6, effects = [], quality = 4, repeats = false } = {}) {
    const [left, right] = sound;
    const length = left.length;
    const samples = new Float32Array(2 * length * (repeats ? 2 : 1));
    for (let i = 0; i < samples.length / 2; i++) {
        samples[2 * i] = 0.1 * left[i % length];
        samples[2 * i + 1] = 0.1 * right[i % length];
    }
    const chain = repeats ? [...effects, 'trim', `${length}s`] : effects;
    mkdirSync(dirname(path), { recursive: true });
    execFileSync('sox', [
        '-R', '-t', 'f32', '-r', `${rate}`, '-c', '2', '-', '-C', `${quality}`, path, ...chain, 'gain', '-n', `${level}`,
    ], { input: Buffer.from(samples.buffer), maxBuffer: 1 << 30 });
    console.log(`${path}  ${(length / rate).toFixed(2)} s`);
}
