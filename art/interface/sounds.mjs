// Sounds of the interface: soft wood for touch, soft glass for what appears.
import { filter, mix, noise, save, shape, silence, strike } from '../lib/sound.mjs';

const sounds = process.argv[2];

// All pitches are D, A and E: they agree with every theme of the stories.
const note = { D4: 293.66, A4: 440, D5: 587.33, E5: 659.26, A5: 880, D6: 1174.66, E6: 1318.5, A6: 1760 };
/**
 * Added to the length of each sound in write, so Tap with its 0.12 seconds comes to 0.37.
 */
const tail = 0.25;               // seconds that the room goes on sounding

write('Tap', 0.12, -17, s => mix(s, wood(note.D5)));
write('Toggle', 0.2, -17, s => {
    mix(s, wood(note.D5), { gain: 0.7 });
    mix(s, wood(note.A5), { at: 0.055 });
});
write('Confirm', 0.7, -15, s => {
    mix(s, wood(note.D5));
    mix(s, glass(note.A5), { at: 0.03, gain: 0.5, pan: -0.15 });
    mix(s, glass(note.D6), { at: 0.1, gain: 0.6, pan: 0.15 });
});
write('Cancel', 0.35, -17, s => {
    mix(s, wood(note.A4));
    mix(s, wood(note.D4), { at: 0.07, gain: 0.9 });
});
write('Locked', 0.25, -17, s => {
    mix(s, wood(note.D4, 0.6));
    mix(s, wood(note.D4, 0.6), { at: 0.085, gain: 0.8 });
});
write('Page', 0.4, -21, s => mix(s, paper(0.32, 2600, 5200)));
write('Open', 0.6, -18, s => {
    mix(s, paper(0.2, 900, 2400), { gain: 0.35 });
    mix(s, wood(note.A4, 0.7), { gain: 0.6 });
    mix(s, glass(note.E6), { at: 0.05, gain: 0.3 });
});
write('Close', 0.35, -20, s => {
    mix(s, paper(0.2, 2400, 800), { gain: 0.4 });
    mix(s, wood(note.D4, 0.7), { at: 0.03, gain: 0.7 });
});
write('Choice', 1.3, -16, s => {
    // The three notes follow each other by 0.075 seconds, get softer (0.7, 0.58, 0.46) and move
    // from left to right (-0.3, 0, 0.3).
    [note.D5, note.A5, note.E6].forEach((pitch, i) => mix(s, glass(pitch, 1.1), { at: 0.075 * i, gain: 0.7 - 0.12 * i, pan: 0.3 * (i - 1) }));
});
write('Notice', 1, -17, s => {
    mix(s, glass(note.A5, 0.9));
    mix(s, glass(note.E6, 0.9), { at: 0.12, gain: 0.7 });
});
write('Reward', 1.8, -15, s => {
    [note.D5, note.A5, note.D6, note.E6, note.A6].forEach((pitch, i) => mix(s, glass(pitch, 1.5), { at: 0.085 * i, gain: 0.6 - 0.07 * i, pan: 0.2 * (i - 2) }));
});
write('Tick', 0.08, -20, s => mix(s, wood(note.A5, 0.5)));
write('Dial', 0.16, -18, s => {
    mix(s, brass(1480, 0.05), { gain: 0.7 });
    mix(s, wood(note.D5, 0.8), { at: 0.012 });
    mix(s, brass(1110, 0.04), { at: 0.07, gain: 0.35 });
});
write('Unlock', 1.6, -14, s => {
    mix(s, paper(0.14, 1400, 700), { gain: 0.5 });
    // Half the frequency is an octave lower, about 147, so the bolt sounds deeper than any pitch
    // in the table. The brass starts at the same 0.12 to merge with it into one knock, and the
    // glass waits until 0.26.
    mix(s, wood(0.5 * note.D4), { at: 0.12, gain: 1.3 });
    mix(s, brass(740, 0.3), { at: 0.12, gain: 0.5 });
    [note.D5, note.A5, note.D6].forEach((pitch, i) => mix(s, glass(pitch, 1.2), { at: 0.26 + 0.07 * i, gain: 0.5 - 0.08 * i, pan: 0.25 * (i - 1) }));
});
write('Hit', 0.16, -15, s => {
    mix(s, wood(0.5 * note.A4), { gain: 1.2 });
    mix(s, glass(note.D6, 0.12), { gain: 0.35 });
});
write('Miss', 0.6, -16, s => {
    mix(s, wood(note.A4, 0.5));
    mix(s, wood(0.5 * note.D4, 0.4), { at: 0.11, gain: 1.2 });
    mix(s, brass(294, 0.4), { at: 0.11, gain: 0.25 });
});
write('GameOver', 2.4, -14, s => {
    mix(s, wood(0.5 * note.D4), { gain: 1.2 });
    // The notes fall, one each 0.24 seconds from 0.12 on, so the last starts at 0.84, just before
    // the low brass at 0.9.
    [note.A5, note.E5, note.D5, note.A4].forEach((pitch, i) => mix(s, glass(pitch, 1.4), { at: 0.12 + 0.24 * i, gain: 0.55 - 0.04 * i, pan: 0.15 * (1.5 - i) }));
    mix(s, brass(147, 1.2), { at: 0.9, gain: 0.35 });
});

/**
 * The callback mixes its parts into the silent buffer it is handed, and what it returns is
 * ignored. In the effects the padding precedes the reverb, to give it silence to ring out in, and
 * the fade ends exactly at seconds + tail. The text is split at single spaces, so a double one
 * would add an empty argument.
 */
function write(name, seconds, level, build) {
    const sound = silence(seconds);
    build(sound);
    const room = `pad 0 ${tail} reverb 22 60 45 100 0 -3 fade t 0 ${seconds + tail} 0.1`.split(' ');
    save(`${sounds}/Interface/${name}.ogg`, sound, { level, effects: room, quality: 3 });
}

/** A fingertip on a small wooden box. */
function wood(frequency, hardness = 1) {
    // Hardness scales the two upper partials and the noise of the touch, but not the fundamental:
    // 0.5 makes the knock duller rather than simply quieter.
    const body = strike(frequency, [[1, 1, 0.09], [2.57, 0.35 * hardness, 0.045], [4.95, 0.12 * hardness, 0.02]], { attack: 0.0015 });
    // A burst of 12 milliseconds that drops to about a third every 2, so it is nearly gone at its
    // end and stops without a click.
    const touch = shape(filter(noise(0.012), 'band', 1800, 1), t => Math.exp(-t * 500));
    // Runs over the shorter burst and adds it to the start of the body, which has to be at least
    // as long.
    for (let i = 0; i < touch.length; i++) body[i] += 0.25 * hardness * touch[i];
    return body;
}

/** A padded mallet on a thin glass. */
function glass(frequency, seconds = 0.6) {
    // Each decay is a share of seconds, the higher the partial the shorter, so a longer glass
    // keeps its character and ends on the pure pitch.
    return strike(frequency, [[1, 1, seconds], [2.003, 0.18, 0.5 * seconds], [2.76, 0.1, 0.3 * seconds], [5.4, 0.04, 0.1 * seconds]], { attack: 0.006 });
}

/** Small parts of brass that meet. */
function brass(frequency, seconds) {
    return strike(frequency, [[1, 1, seconds], [1.51, 0.6, 0.7 * seconds], [2.74, 0.4, 0.5 * seconds], [4.1, 0.2, 0.3 * seconds]]);
}

/** Paper that slides by, from one brightness to another. */
function paper(seconds, from, to) {
    // The centre of the band moves evenly from one frequency to the other: for Page it passes 3900
    // halfway between 2600 and 5200. Close passes a lower target than start, so its paper darkens.
    const sweep = filter(noise(seconds, 7), 'band', t => from + (to - from) * t / seconds, 0.9);
    // The squared sine is zero at both ends and full in the middle, so the sound starts and stops
    // without a click. The second factor swings between 0.6 and 1 about 14 times a second and
    // roughens the slide.
    return shape(sweep, t => Math.sin(Math.PI * t / seconds) ** 2 * (0.8 + 0.2 * Math.sin(90 * t)));
}
