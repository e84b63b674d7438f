// The music of "The Last Lamp". All of it grows from one rhythm, short long, short long long: what the window says every night.
import { line, loop, pitch } from '../lib/music.mjs';
import { save } from '../lib/sound.mjs';

/**
 * Composes six looping pieces and saves them as OGG files, five in the story's folder and the
 * title theme in the content folder, both given as arguments. `broken`, `held` and `bass` turn a
 * list of chord names into accompaniment, while `line` reads melodies written as pitch/beats. Both
 * give lists of notes timed in beats, which each piece hands to `loop` as instrument parts. Bars
 * times beats per bar has to equal the `beats` given to `loop`: 32 chords of 3 beats make the 96
 * of `harbour`. Most melodies share `tune` and `turn`, each 24 beats long.
 */
const [, , story, content] = process.argv;

/**
 * Each chord needs exactly three notes with the root first: `bass` takes the first one, and
 * `broken` counts in threes to find the octave.
 */
const chords = {
    D: ['D3', 'F#3', 'A3'], Bm: ['B2', 'D3', 'F#3'], G: ['G2', 'B2', 'D3'], A: ['A2', 'C#3', 'E3'], Em: ['E3', 'G3', 'B3'], 'F#m': ['F#2', 'A2', 'C#3'],
    Dm: ['D3', 'F3', 'A3'], Bb: ['Bb2', 'D3', 'F3'], Gm: ['G2', 'Bb2', 'D3'], Am: ['A2', 'C3', 'E3'], C: ['C3', 'E3', 'G3'],
};

/** One chord a bar, broken in the given order of its notes (3 is the lowest one octave up). */
function broken(names, order, { bar = 3, loud = 54, up = 12 } = {}) {
    // Six notes in a bar of 3 come every 0.5 beats and last 0.8, so they ring into each other. An
    // entry of 4 means the second chord note an octave up (4 % 3 = 1). The first note of each bar
    // is 8 louder.
    const step = bar / order.length;
    return names.flatMap((name, i) => order.map((which, k) => ({
        at: i * bar + k * step, length: step * 1.6, loud: loud + (k ? 0 : 8),
        pitch: pitch(chords[name][which % 3]) + up + 12 * Math.floor(which / 3),
    })));
}

function held(names, { bar = 3, loud = 42, up = 12 } = {}) {
    // The extra 2% lets a chord reach just into the next bar, so there is no gap at the change.
    return names.flatMap((name, i) => chords[name].map(note => ({ at: i * bar, length: bar * 1.02, loud, pitch: pitch(note) + up })));
}

function bass(names, { bar = 3, loud = 66, down = 12, beats = [0] } = {}) {
    // Only roots above 44 are moved down: with the default 12, a 50 becomes 38, while 43 stays.
    // This keeps the bass in one narrow register. Later beats would be shorter and softer, but the
    // pieces here all use the single beat 0.
    return names.flatMap((name, i) => beats.map(beat => ({ at: i * bar + beat, length: (bar - beat) * 0.8, loud: loud - 6 * beat, pitch: pitch(chords[name][0]) - (pitch(chords[name][0]) > 44 ? down : 0) })));
}

/**
 * Both melodies fill eight bars of 3 beats, rests included, to match the eight names in
 * `tuneChords` and `turnChords`. The pieces place them at multiples of 24, so a changed length
 * would slide against the chords.
 */
const tune = `A4/.5 D5/1.5 A4/.5 D5/1.5 F#5/1.5 E5/.5   D5/1 B4/1 G4/1 A4/2.5 -/.5
    A4/.5 D5/1.5 A4/.5 D5/1.5 F#5/1.5 A5/.5   G5/1 E5/1 C#5/1 D5/2.5 -/.5`;
const turn = `G5/1.5 F#5/.5 E5/1 F#5/1.5 E5/.5 D5/1   E5/1.5 D5/.5 B4/1 D5/2 B4/1
    B4/.5 D5/1.5 B4/.5 D5/1.5 G5/1.5 F#5/.5   E5/1.5 C#5/1.5 A4/2 -/1`;
const tuneChords = ['D', 'Bm', 'G', 'A', 'D', 'Bm', 'Em', 'D'];
const turnChords = ['G', 'D', 'Em', 'Bm', 'G', 'D', 'A', 'A'];

function harbour() {
    const all = [...tuneChords, ...turnChords, ...tuneChords, ...turnChords];
    // Tune and turn are played twice: one instrument has the first 48 beats, another the second,
    // when a third joins with broken figures and doubles the turn an octave up.
    return loop([
        { program: 24, volume: 92, pan: 50, notes: broken(all, [0, 1, 2, 3, 2, 1]) },
        { program: 32, volume: 84, pan: 64, room: 25, notes: bass(all) },
        { program: 21, volume: 62, pan: 74, notes: [...line(tune, { loud: 62 }), ...line(turn, { at: 24, loud: 58 })] },
        { program: 71, volume: 74, pan: 60, notes: [...line(tune, { at: 48, loud: 66 }), ...line(turn, { at: 72, loud: 62 })] },
        { program: 8, volume: 58, pan: 84, notes: [...line('-/3 F#5/1 A5/1 D6/1 -/3 E5/1 A5/1 C#6/1 -/3 F#5/1 B5/1 D6/1 -/3 D6/3', { at: 48, loud: 48 }), ...line(turn, { at: 72, loud: 40, up: 12 })] },
        { program: 48, volume: 54, pan: 40, room: 90, notes: held(all, { loud: 40 }) },
    ], { tempo: 88, beats: 96, seed: 11 });
}

function storm() {
    const all = ['Dm', 'Dm', 'Bb', 'Bb', 'Gm', 'Gm', 'A', 'A', 'Dm', 'C', 'Bb', 'Am', 'Gm', 'Bb', 'A', 'A'];
    // `call` fills the first 32 beats and `climb`, entered at 32, the other half, so the two never
    // overlap.
    const call = 'D4/.5 A4/1.5 D4/.5 A4/1.5 F4/3 -/1   D4/.5 Bb4/1.5 D4/.5 Bb4/1.5 A4/3 -/1   G4/.5 D5/1.5 G4/.5 D5/1.5 Bb4/3 -/1   A4/.5 E5/1.5 A4/.5 C#5/1.5 E5/3 -/1';
    const climb = 'D5/.5 F5/3.5 E5/.5 G5/3.5 D5/.5 F5/1.5 E5/.5 D5/1.5 C5/3 -/1   Bb4/.5 D5/3.5 D5/.5 F5/3.5 E5/4 C#5/3 -/1';
    // Six strokes a bar, alternately loud and soft. Those on beats 1.5 and 3.5 take the chord's
    // third note, the rest its root.
    const pulse = all.flatMap((name, i) => [0, 0.5, 1.5, 2, 3, 3.5].map((beat, k) => ({ at: 4 * i + beat, length: 0.4, loud: (k % 2 ? 50 : 68), pitch: pitch(chords[name][k === 2 || k === 5 ? 2 : 0]) })));
    // Every fourth bar adds four strokes growing from 48 to 66 that lead into the next phrase. The
    // drum moves to A2 in the last two bars of each eight, where the chords are both A.
    const drum = all.flatMap((_, i) => [[0, 66], [0.5, 40], [2.5, 52], ...(i % 4 === 3 ? [[3, 48], [3.25, 54], [3.5, 60], [3.75, 66]] : [])].map(([beat, loud]) => ({ at: 4 * i + beat, length: 0.5, loud, pitch: pitch(i % 8 < 6 ? 'D2' : 'A2') })));
    return loop([
        { program: 45, volume: 96, pan: 52, notes: pulse },
        { program: 43, volume: 78, pan: 72, notes: bass(all, { bar: 4, loud: 62 }) },
        { program: 44, volume: 66, pan: 44, room: 90, notes: held(all, { bar: 4, loud: 46 }) },
        { program: 60, volume: 72, pan: 78, room: 90, notes: line(call, { loud: 60 }) },
        { program: 40, volume: 58, pan: 40, room: 90, notes: line(climb, { at: 32, loud: 58 }) },
        { program: 47, volume: 82, pan: 64, room: 80, notes: drum },
    ], { tempo: 104, beats: 64, seed: 5 });
}

function dawn() {
    const all = ['D', 'F#m', 'G', 'D', 'Bm', 'F#m', 'G', 'A', ...turnChords, 'D', 'F#m', 'G', 'D', 'Bm', 'G', 'A', 'D'];
    const song = 'A4/.5 D5/1.5 A4/.5 D5/1.5 F#5/2 D5/1 B4/1 D5/1 A4/3   D5/.5 F#5/1.5 D5/.5 F#5/1.5 A5/2 G5/1 F#5/1 E5/1 E5/3';
    // Follows `song` until its closing phrase, then ends on D over a D chord, where `song` stops
    // on E over an A chord and leads into the turn.
    const last = 'A4/.5 D5/1.5 A4/.5 D5/1.5 F#5/2 D5/1 B4/1 D5/1 A4/3   D5/.5 F#5/1.5 D5/.5 B5/1.5 G5/2 E5/1 C#5/1 E5/1 D5/3';
    // The last part spreads a chord upward over two octaves at every fourth bar, its six notes
    // 0.12 beats apart.
    return loop([
        { program: 0, volume: 88, pan: 58, room: 75, notes: [...broken(all, [0, 2, 3, 4, 3, 2], { loud: 44 }), ...line(song, { loud: 66, up: 12 }), ...line(last, { at: 48, loud: 66, up: 12 })] },
        { program: 48, volume: 74, pan: 44, room: 90, notes: [...held(all, { loud: 46 }), ...line(turn, { at: 24, loud: 58 })] },
        { program: 42, volume: 62, pan: 76, room: 80, notes: bass(all, { loud: 54, down: 0 }) },
        { program: 73, volume: 56, pan: 70, room: 90, notes: [...line(turn, { at: 24, loud: 58 }), ...line(last, { at: 48, loud: 50 })] },
        { program: 46, volume: 62, pan: 34, room: 80, notes: all.flatMap((name, i) => i % 4 ? [] : [0, 1, 2, 3, 4, 5].map(k => ({ at: 3 * i + 0.12 * k, length: 3, loud: 46, pitch: pitch(chords[name][k % 3]) + 12 + 12 * Math.floor(k / 3) }))) },
    ], { tempo: 74, beats: 72, seed: 3 });
}

/** Fog: the tune has lost its way, and a horn that is not sure where the shore is. */
function fog() {
    const all = ['Dm', 'Dm', 'Bb', 'Bb', 'Gm', 'Gm', 'Am', 'Am', 'Dm', 'C', 'Bb', 'Bb', 'Gm', 'Am', 'Dm', 'Dm'];
    const lost = 'A4/.5 D5/3.5 -/4 A4/.5 D5/3.5 F5/2.5 -/1.5   G4/.5 D5/3.5 -/4 A4/.5 C5/3.5 E5/2 -/2';
    // Four long notes, each 3 beats with 13 of rest, so the horn sounds every 16 beats and fills
    // the 64 exactly.
    const horn = 'D3/3 -/13 F3/3 -/13   D3/3 -/13 A2/3 -/13';
    // The lost tune takes 32 beats and is heard twice, softer the second time. The plucked notes
    // enter on the third beat of every other bar, two octaves above the written chord.
    return loop([
        { program: 89, volume: 70, pan: 50, room: 95, notes: held(all, { bar: 4, loud: 46 }) },
        { program: 11, volume: 66, pan: 78, room: 95, notes: [...line(lost, { loud: 54, up: 12 }), ...line(lost, { at: 32, loud: 46, up: 12 })] },
        { program: 60, volume: 56, pan: 34, room: 95, notes: line(horn, { loud: 50 }) },
        { program: 46, volume: 58, pan: 66, room: 90, notes: all.flatMap((name, i) => i % 2 ? [] : [0, 1, 2].map(k => ({ at: 4 * i + 2 + 0.5 * k, length: 4, loud: 40, pitch: pitch(chords[name][k]) + 24 }))) },
        { program: 43, volume: 66, pan: 60, room: 70, notes: bass(all, { bar: 4, loud: 46 }) },
    ], { tempo: 66, beats: 64, seed: 9 });
}

/** For counting windows to: the tune goes to bed. */
function lullaby() {
    const all = [...tuneChords, ...turnChords];
    // The melody passes from one part to the next at beat 24: first the tune, then the turn,
    // doubled softly by a third instrument.
    return loop([
        { program: 10, volume: 74, pan: 72, room: 90, notes: line(tune, { loud: 56, up: 12 }) },
        { program: 0, volume: 84, pan: 54, room: 85, notes: [...broken(all, [0, 2, 3, 4, 3, 2], { loud: 38 }), ...line(turn, { at: 24, loud: 54, up: 12 })] },
        { program: 48, volume: 56, pan: 42, room: 95, notes: held(all, { loud: 38 }) },
        { program: 71, volume: 52, pan: 34, room: 90, notes: line(turn, { at: 24, loud: 44 }) },
        { program: 32, volume: 62, pan: 64, room: 50, notes: bass(all, { loud: 46 }) },
    ], { tempo: 62, beats: 48, seed: 13 });
}

/** The title theme: the tune alone, on a music box that somebody forgot to switch off. */
function title() {
    const all = [...tuneChords, ...turnChords, ...tuneChords];
    return loop([
        { program: 10, volume: 78, pan: 70, room: 90, notes: [...line(tune, { loud: 64, up: 12 }), ...line(turn, { at: 24, loud: 60, up: 12 }), ...line(tune, { at: 48, loud: 60, up: 12 })] },
        { program: 46, volume: 82, pan: 46, room: 80, notes: broken(all, [0, 2, 3, 4, 3, 2], { loud: 48 }) },
        { program: 89, volume: 54, pan: 64, room: 90, notes: held(all, { loud: 44 }) },
        { program: 32, volume: 62, pan: 64, room: 40, notes: bass(all, { loud: 54 }) },
        { program: 73, volume: 50, pan: 36, room: 90, notes: line(tune, { at: 48, loud: 52 }) },
    ], { tempo: 76, beats: 72, seed: 7 });
}

/**
 * Shared options, spread after each piece's own level; a `level` added here would override them
 * all.
 */
const master = { repeats: true, effects: ['highpass', '32', 'compand', '0.05,0.4', '-60,-60,-30,-24,-12,-11,0,-6', '3'] };
save(`${story}/sound/harbour.ogg`, harbour(), { level: -5, ...master });
save(`${story}/sound/storm.ogg`, storm(), { level: -5, ...master });
save(`${story}/sound/dawn.ogg`, dawn(), { level: -5, ...master });
save(`${story}/sound/fog.ogg`, fog(), { level: -6, ...master });
save(`${story}/sound/lullaby.ogg`, lullaby(), { level: -6, ...master });
save(`${content}/Sounds/bgm_maintheme.ogg`, title(), { level: -6, ...master });
