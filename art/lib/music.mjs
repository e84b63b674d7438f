/*
 * Turns written notes into stereo sound that can repeat without end. Text becomes note lists
 * through line and pitch; loop has midi write three rounds of them into a MIDI file and render
 * play it through fluidsynth in a temporary folder, then cuts out the middle round. Times stay in
 * beats until midi makes ticks and loop makes samples. Chance comes from a seed, so the same input
 * gives the same MIDI file.
 */
import { execFileSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dice } from './draw.mjs';
import { rate } from './sound.mjs';

const bank = '/usr/share/sounds/sf2/FluidR3_GM.sf2';
const steps = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };
const ticks = 480;

export function pitch(name) {
    const [, letter, sign, octave] = name.match(/^([A-G])([#b]?)(-?\d)$/);
    // A4 gives 12 * 5 + 9 = 69, and Bb3 gives 48 + 11 - 1 = 58.
    return 12 * (Number(octave) + 1) + steps[letter] + (sign === '#' ? 1 : sign === 'b' ? -1 : 0);
}

/** Reads a line such as "A4/.5 D5/1.5 -/1": names with lengths in beats, "-" rests, "D4+A4/2" sounds together. */
export function line(text, { at = 0, loud = 80, up = 0, hold = 0.95 } = {}) {
    const notes = [];
    for (const item of text.trim().split(/\s+/)) {
        const [names, length] = item.split('/');
        // All names of a chord share one start. Hold shortens the sound, but the next item still
        // begins after the full length.
        if (names !== '-') for (const name of names.split('+')) notes.push({ at, length: hold * Number(length), pitch: pitch(name) + up, loud });
        at += Number(length);
    }
    return notes;
}

/**
 * Plays tracks in a circle: what still rings at the end of one round sounds into the beginning of the next,
 * so that the piece repeats without a seam. tracks: { program, volume, pan, room, notes }; beats: length of one round.
 */
export function loop(tracks, { tempo, beats, seed = 1 }) {
    const seconds = beats * 60 / tempo;
    const sound = render(midi(tracks, tempo, beats, seed), 3 * seconds + 1);
    const length = Math.round(seconds * rate);
    const join = Math.round(0.04 * rate);
    return sound.map(side => {
        const round = side.slice(length, 2 * length);
        // The first 0.04 seconds fade over from the start of the third round, which is what
        // follows the middle round's last sample, so the seam has no click.
        for (let i = 0; i < join; i++) round[i] = side[2 * length + i] * (1 - i / join) + round[i] * (i / join);
        return round;
    });
}

function render(file, seconds) {
    const folder = mkdtempSync(`${tmpdir()}/music-`);
    try {
        writeFileSync(`${folder}/piece.mid`, file);
        execFileSync('fluidsynth', ['-ni', '-q', '-r', `${rate}`, '-g', '0.5', '-o', 'synth.reverb.room-size=0.72', '-o', 'synth.reverb.damp=0.35', '-o', 'synth.reverb.level=0.55', '-o', 'synth.chorus.active=0', '-O', 'float', '-T', 'raw', '-F', `${folder}/piece.raw`, bank, `${folder}/piece.mid`], { stdio: 'ignore' });
        const bytes = readFileSync(`${folder}/piece.raw`);
        const samples = new Float32Array(bytes.buffer, bytes.byteOffset, bytes.length / 4);
        const length = Math.round(seconds * rate);
        return [0, 1].map(side => Float32Array.from({ length }, (_, i) => samples[2 * i + side] ?? 0));
    } finally {
        rmSync(folder, { recursive: true });
    }
}

/** Three rounds of the tracks as a MIDI file. Every round has the same small human faults. */
function midi(tracks, tempo, beats, seed) {
    const roll = dice(seed);
    const head = [...Buffer.from('MThd'), 0, 0, 0, 6, 0, 1, 0, tracks.length + 1, ticks >> 8, ticks & 255];
    const pace = Math.round(60e6 / tempo);
    const chunks = [[0, 0xff, 0x51, 3, pace >> 16 & 255, pace >> 8 & 255, pace & 255, 0, 0xff, 0x2f, 0]];
    tracks.forEach(({ program, volume = 90, pan = 64, room = 60, notes, loose = 0.012 }, index) => {
        // Channel 9 is left out, as General MIDI keeps it for drums: the tenth track goes to 10.
        const channel = index < 9 ? index : index + 1;
        const events = [[0, 0, [0xc0 | channel, program]], [0, 0, [0xb0 | channel, 7, volume]], [0, 0, [0xb0 | channel, 10, pan]], [0, 0, [0xb0 | channel, 91, room]]];
        for (const note of notes) {
            // Drawn once per note, before the rounds, so that all three rounds are alike and can
            // be joined.
            const late = roll(-loose, loose);
            const loud = Math.max(1, Math.min(127, Math.round(note.loud + roll(-5, 5))));
            for (let round = 0; round < 3; round++) {
                const start = Math.max(0, round * beats + note.at + late);
                events.push([start, 2, [0x90 | channel, note.pitch, loud]], [start + note.length, 1, [0x80 | channel, note.pitch, 0]]);
            }
        }
        // At equal times setup comes first, then note ends, then note starts, so a repeated pitch
        // is not silenced by the end of the one before.
        events.sort((a, b) => a[0] - b[0] || a[1] - b[1]);
        let now = 0;
        const bytes = [];
        for (const [at, , message] of events) {
            // Rounding the absolute time, not each step, keeps errors from piling up.
            const tick = Math.round(at * ticks);
            bytes.push(...variable(tick - now), ...message);
            now = tick;
        }
        chunks.push([...bytes, 0, 0xff, 0x2f, 0]);
    });
    return Buffer.from([...head, ...chunks.flatMap(chunk => [...Buffer.from('MTrk'), chunk.length >>> 24, chunk.length >> 16 & 255, chunk.length >> 8 & 255, chunk.length & 255, ...chunk])]);
}

function variable(value) {
    const bytes = [value & 127];
    // Seven bits go into each byte, high part first, with the top bit set on all but the last: 480
    // becomes 131, 96.
    while (value >>= 7) bytes.unshift(value & 127 | 128);
    return bytes;
}
