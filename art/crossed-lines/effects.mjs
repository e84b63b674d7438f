// The sounds that "Crossed Lines" adds: a telephone, and what it was about.
import { filter, mix, noise, save, shape, silence, strike } from '../lib/sound.mjs';

const folder = `${process.argv[2]}/sound`;
/**
 * Has to agree with the buffers that voice() is mixed into, or its tones would change pitch and
 * length. At this rate 0.38 seconds are 16758 samples.
 */
const rate = 44100;

/**
 * The third number of each row follows seconds: bell(1480, 0.5) asks for 0.5, 0.25, 0.125 and 0.5.
 */
const bell = (frequency, seconds) => strike(frequency, [[1, 0.8, seconds], [2.76, 0.5, 0.5 * seconds], [5.4, 0.3, 0.25 * seconds], [1.005, 0.5, seconds]]);
const knock = frequency => strike(frequency, [[1, 1, 0.2], [1.83, 0.6, 0.12], [2.9, 0.3, 0.07]]);

/** A tone whose pitch and strength follow curves; with more partials it grows rougher. */
function voice(seconds, pitch, strength, partials) {
    const sound = new Float32Array(Math.round(seconds * rate));
    let phase = 0;
    for (let i = 0; i < sound.length; i++) {
        const t = i / rate;
        // The phase is summed step by step, so a gliding pitch bends the wave without a jump;
        // sin(2 * PI * pitch(t) * t) would overshoot the curve. At a steady 400 a step is about
        // 0.057 radians.
        phase += 2 * Math.PI * pitch(t) / rate;
        for (let k = 1; k <= partials; k++) sound[i] += Math.sin(k * phase) / k ** 1.1;
        sound[i] *= strength(t);
    }
    return sound;
}

/**
 * Each key becomes a file name, and its row holds seconds, level and a function that mixes into
 * the buffer it is given. Starts plus lengths should fit in seconds: the second cry ends at 0.82 +
 * 0.95 = 1.77 of 2.3.
 */
const effects = {
    ring: [2.6, -14, s => [0, 0.9].forEach(start => {
        for (let i = 0; i < 13; i++) mix(s, bell(i % 2 ? 1180 : 1480, 0.5), { at: start + i * 0.042, gain: 0.34, pan: i % 2 ? 0.15 : -0.15 });
    })],
    dial: [2.2, -17, s => [5, 9, 3].reduce((at, count, turn) => {
        for (let i = 0; i < count; i++) mix(s, knock(620 + 30 * turn), { at: at + i * 0.055, gain: 0.4 });
        // The returned time is where the next digit starts: 0.05, then 0.575 after five knocks,
        // then 1.32 after nine.
        return at + count * 0.055 + 0.25;
    }, 0.05)],
    engaged: [2.4, -20, s => [0, 0.75, 1.5].forEach(at => mix(s, voice(0.38, () => 400, t => Math.min(1, t / 0.01, (0.38 - t) / 0.01), 2), { at, gain: 0.4 }))],
    post: [1, -16, s => { mix(s, knock(340), { gain: 0.3 }); mix(s, shape(filter(noise(0.25, 3), 'band', 1500, 1), t => Math.exp(-t * 20)), { at: 0.1, gain: 0.5 }); mix(s, knock(170), { at: 0.42, gain: 0.7 }); }],
    // A child's cry, small and far: it rises, breaks, and needs air.
    cry: [2.3, -17, s => [[0, 0.62, 470], [0.82, 0.95, 520]].forEach(([at, long, base], i) => {
        const pitch = t => base * (1 + 0.28 * Math.sin(Math.PI * Math.min(1, t / long)) + 0.018 * Math.sin(46 * t));
        // Math.min holds the angle at half a turn; beyond it the sine would be negative, and a
        // negative number to the power 0.6 is NaN.
        const strength = t => Math.sin(Math.PI * Math.min(1, t / long)) ** 0.6 * (0.8 + 0.2 * Math.sin(38 * t));
        mix(s, filter(filter(voice(long, pitch, strength, 7), 'band', t => 1050 + 350 * Math.sin(Math.PI * t / long), 1.6), 'low', 3000), { at, gain: 0.9, pan: 0.2 - 0.2 * i });
    })],
    bell: [4.6, -13, s => [0, 1.7].forEach(at => mix(s, strike(392, [[1, 0.8, 3.2], [2, 0.45, 2.4], [2.4, 0.4, 1.9], [3, 0.3, 1.4], [4.5, 0.2, 0.8], [0.5, 0.35, 3.4]]), { at, gain: at ? 0.6 : 1, pan: at ? 0.2 : -0.1 }))],
    snap: [1, -12, s => { mix(s, shape(filter(noise(0.06, 5), 'high', 1800, 0.8), t => Math.exp(-t * 70)), { gain: 1.2 }); mix(s, bell(2300, 0.3), { at: 0.16, gain: 0.2 }); mix(s, bell(2700, 0.2), { at: 0.34, gain: 0.14, pan: 0.4 }); mix(s, bell(2900, 0.15), { at: 0.45, gain: 0.08, pan: 0.6 }); }],
    scrape: [2, -9, s => { mix(s, shape(filter(noise(1.4, 9), 'band', t => 260 + 170 * Math.sin(17 * t), 2.4), t => Math.min(1, t / 0.05) * Math.exp(-t * 2.2)), { gain: 2.4 }); mix(s, knock(58), { gain: 1.5 }); mix(s, knock(74), { at: 0.5, gain: 0.9 }); }],
    knock: [1.2, -12, s => [0, 0.24, 0.55].forEach(at => mix(s, knock(132), { at, gain: 0.9 }))],
};

for (const [name, [seconds, level, build]] of Object.entries(effects)) {
    const sound = silence(seconds);
    // build fills the buffer in place and its return value is ignored, so it has to run before
    // save.
    build(sound);
    save(`${folder}/${name}.ogg`, sound, { level, quality: 3, effects: `reverb 28 55 60 100 0 -2 fade t 0 ${seconds} 0.25`.split(' ') });
}
