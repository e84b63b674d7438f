// What is heard besides the music: the sea, the weather, wood, iron and one very old lamp.
import { dice } from '../lib/draw.mjs';
import { circle, filter, mix, noise, save, shape, silence, strike } from '../lib/sound.mjs';

/**
 * Synthesises sound effects from filtered noise, struck tones and sample arrays filled by hand,
 * and saves them as OGG files under the folder given as the first argument. The short ones sit in
 * a table of length, level and builder: the loop at the end makes silence of that length, lets the
 * builder mix into it in place, then saves it with reverb and a fade. `sea` and `gale` stay
 * outside the table because they repeat; both start from `waves`, add their own layers and hand
 * the surplus tail to `circle`. Hand-filled arrays count 44100 samples to the second.
 */
const folder = `${process.argv[2]}/sound`;

/**
 * Swings between 1 - depth and 1. With phase 0 it starts at its lowest and peaks half a period
 * later; a larger phase brings the peak forward.
 */
const swell = (t, period, phase, depth) => 1 - depth * (0.5 + 0.5 * Math.cos(2 * Math.PI * (t / period + phase)));
/**
 * Returns an envelope, not a value: a straight rise over `attack` seconds multiplied by an
 * exponential decay. With speed 300 about 5% is left after 0.01 s.
 */
const fall = (speed, attack = 0.002) => t => Math.min(1, t / attack) * Math.exp(-t * speed);

/** Waves that come in, break and run out; everything swings in whole parts of the length, so that it repeats. */
function waves(seconds, { rough = 0, seed = 1 } = {}) {
    // The sound is two seconds longer than its loop. Since the swells have the same value at t and
    // t + seconds, that tail matches the opening in level when the ends are joined.
    const [length, join] = [seconds + 2, 2];
    const sound = silence(length);
    for (const [side, pan] of [[0, -0.7], [1, 0.7]]) {
        // Each layer and side takes its own seed (+0, +10, +20, plus the side), so left and right
        // are different noise. Another layer needs an offset that is still free.
        const deep = filter(noise(length, seed + side), 'low', 260 + 160 * rough, 0.6);
        // The right side runs a tenth of a period ahead: for 18 seconds the period is 6, so 0.6 s.
        // Depth 0.5 keeps the gain between 1.3 and 2.6, so the deep layer never stops.
        mix(sound, shape(deep, t => 2.6 * swell(t, seconds / 3, 0.1 * side, 0.5)), { pan });
        // The band's centre moves from 500 to 1200 Hz with the same period and phase as the
        // loudness below, so a wave is brightest when it is loudest. Change both together.
        const wash = filter(noise(length, seed + 10 + side), 'band', t => 500 + 700 * swell(t, seconds / 2, 0.25 + 0.12 * side, 1), 0.5);
        mix(sound, shape(wash, t => 0.75 * swell(t, seconds / 2, 0.25 + 0.12 * side, 0.95) ** 2), { pan });
        const spray = filter(noise(length, seed + 20 + side), 'high', 3200, 0.6);
        // The fourth power leaves only the crests: at half swell the spray is down to a sixteenth.
        // Phase 0.33 against the wash's 0.25 puts its peak 0.72 s earlier in an 18-second loop.
        mix(sound, shape(spray, t => (0.1 + 0.1 * rough) * swell(t, seconds / 2, 0.33 + 0.12 * side, 1) ** 4), { pan });
    }
    return { sound, join };
}

function sea() {
    const { sound, join } = waves(18);
    const roll = dice(3);
    // The last gull calls at 17.5 s at the latest and its third cry ends by 18.62 s, inside the 20
    // seconds that `waves` returned.
    for (let i = 0; i < 4; i++) gull(sound, 3.5 + i * 4 + roll(0, 2), roll(-0.8, 0.8), 0.05);
    return circle(sound, join);
}

function gale() {
    const seconds = 16;
    const { sound, join } = waves(seconds, { rough: 1, seed: 40 });
    for (const side of [-0.6, 0.6]) {
        // `side` serves as pan, as seed offset (64 and 76) and as phase, so the two winds drift
        // apart. The centre strays from 380 Hz by at most 260 + 120 and so can't fall below zero.
        // One and three cycles per loop keep the seam even.
        const wind = filter(noise(seconds + 2, 70 + side * 10), 'band', t => 380 + 260 * Math.sin(2 * Math.PI * t / seconds + side) + 120 * Math.sin(2 * Math.PI * 3 * t / seconds), 6);
        mix(sound, shape(wind, t => 0.55 + 0.4 * Math.sin(2 * Math.PI * 2 * t / seconds + side)), { pan: side });
        mix(sound, shape(filter(noise(seconds + 2, 90 + side * 10), 'high', 2400, 0.7), () => 0.16), { pan: side });
    }
    const roll = dice(8);
    // Each of the 420 ticks is 0.02 s of its own noise. Starts stop at seconds + 1.9, so the last
    // one still fits and the tail is as dense as the rest.
    for (let i = 0; i < 420; i++) mix(sound, shape(filter(noise(0.02, i + 2), 'band', roll(1800, 5200), 3), fall(300)), { at: roll(0, seconds + 1.9), pan: roll(-1, 1), gain: roll(0.1, 0.5) });
    return circle(sound, join);
}

function gull(into, at, pan, gain) {
    [0, 0.42, 0.78].forEach((later, i) => {
        const cry = new Float32Array(Math.round(0.34 * 44100));
        let phase = 0;
        // Here t is the fraction of the cry, not seconds. The first cry starts at 1250 Hz, climbs
        // to roughly 1670 and sinks to about 990; each later one lies 60 Hz lower. Pitch changes
        // are summed into `phase`, since multiplying a moving frequency by time would bend the
        // pitch wrongly.
        for (let k = 0; k < cry.length; k++) {
            const t = k / cry.length;
            phase += 2 * Math.PI * (1250 + 520 * Math.sin(Math.PI * Math.min(1, t * 1.3)) - 260 * t - 60 * i) / 44100;
            cry[k] = Math.sin(Math.PI * t) ** 0.8 * (Math.sin(phase) + 0.45 * Math.sin(2 * phase) + 0.2 * Math.sin(3 * phase));
        }
        mix(into, cry, { at: at + later, pan, gain: gain * (1 - 0.2 * i) });
    });
}

function knock(frequency, hard = 1) {
    // `hard` raises only the two upper partials here and the cutoff of the touch below, so a soft
    // knock of 0.4 is duller, not just quieter.
    const body = strike(frequency, [[1, 1, 0.22], [1.83, 0.6, 0.14], [2.9, 0.35 * hard, 0.08], [4.6, 0.16 * hard, 0.04]]);
    const touch = shape(filter(noise(0.03), 'low', 1500 * hard, 0.8), fall(160));
    // The 0.03 s contact noise is added to the front of the struck tone in place, so `body` has to
    // be at least that long for all of it to be heard.
    touch.forEach((value, i) => { body[i] += 0.5 * value; });
    return body;
}

function clank(frequency, seconds = 0.9) {
    // The ratios are not whole numbers, which gives a metallic ring instead of a clear note. The
    // third figures are shares of `seconds`, so 0.9 gives 0.9 for the lowest and 0.18 for the
    // highest.
    return strike(frequency, [[1, 0.8, seconds], [1.52, 0.6, 0.7 * seconds], [2.43, 0.5, 0.5 * seconds], [3.71, 0.35, 0.3 * seconds], [5.2, 0.2, 0.2 * seconds]]);
}

const effects = {
    thunder: [5.5, -4, s => {
        mix(s, shape(filter(noise(0.5, 3), 'band', 1400, 0.5), fall(9)), { gain: 0.8, pan: 0.2 });
        const roll = dice(12);
        // Thirteen overlapping rumbles, each from its own noise. The gain sinks from 3.2 for the
        // first to 0.8 for the last.
        for (let i = 0; i < 13; i++) mix(s, shape(filter(noise(2.4, 20 + i), 'low', roll(70, 240), 0.8), t => Math.min(1, t / 0.08) * Math.exp(-t * roll(1.4, 2.4))), { at: 0.05 + i * roll(0.12, 0.26), gain: 3.2 * (1 - i / 16), pan: roll(-0.7, 0.7) });
    }],
    door: [1.6, -9, s => {
        const creak = new Float32Array(Math.round(0.8 * 44100));
        let phase = 0;
        for (let i = 0; i < creak.length; i++) {
            const t = i / creak.length;
            // `phase` counts whole cycles here, not radians, because the next line tests its
            // fraction. The rate climbs from 38 pulses a second towards the eighties, with a
            // wobble.
            phase += (38 + 46 * t + 9 * Math.sin(30 * t)) / 44100;
            // Each cycle is 1 for its first 8% and 0 after that, a train of clicks that the band
            // filter below turns into a creak.
            creak[i] = (phase % 1 < 0.08 ? 1 : 0) * Math.sin(Math.PI * t);
        }
        mix(s, filter(filter(creak, 'band', t => 700 + 500 * t, 5), 'high', 300), { gain: 1.6, pan: -0.2 });
        // The creak lasts 0.8 s, so the door meets its frame after a short gap and the latch
        // follows 0.05 s later.
        mix(s, knock(86), { at: 0.95, gain: 1.4 });
        mix(s, clank(640, 0.25), { at: 1.0, gain: 0.16 });
    }],
    steps_wood: [2.3, -11, s => [0, 0.46, 0.95, 1.43].forEach((at, i) => { mix(s, knock(i % 2 ? 104 : 96, 0.6), { at, gain: 0.9 - 0.12 * i, pan: i % 2 ? 0.15 : -0.15 }); mix(s, knock(150, 0.5), { at: at + 0.09, gain: 0.3 }); })],
    steps_iron: [2.6, -13, s => [0, 0.4, 0.8, 1.2, 1.6].forEach((at, i) => { mix(s, clank(230 + 14 * i, 0.5), { at, gain: 0.5, pan: i % 2 ? 0.2 : -0.2 }); mix(s, knock(120, 0.8), { at, gain: 0.6 }); })],
    boat: [2.2, -9, s => {
        mix(s, knock(74, 0.8), { gain: 1.2, pan: -0.3 });
        mix(s, knock(92, 0.7), { at: 0.62, gain: 0.8, pan: -0.2 });
        mix(s, shape(filter(noise(1.4, 5), 'band', t => 420 + 500 * Math.exp(-3 * t), 1.4), t => Math.sin(Math.PI * Math.min(1, t / 1.4)) ** 2), { at: 0.25, gain: 0.7, pan: -0.3 });
    }],
    oars: [2.6, -11, s => [0, 1.2].forEach((at, i) => {
        mix(s, knock(160, 0.4), { at, gain: 0.4, pan: -0.4 + 0.8 * i });
        mix(s, shape(filter(noise(0.9, 30 + i), 'band', t => 900 - 500 * t, 1), t => Math.min(1, t / 0.08) * Math.exp(-t * 4.5)), { at: at + 0.12, gain: 1.1 });
        // Seven drips, each 230 Hz above the one before, from 900 to 2280, moving from right to
        // left.
        for (let k = 0; k < 7; k++) mix(s, shape(strike(900 + 230 * k, [[1, 1, 0.07]]), t => Math.min(1, t / 0.004)), { at: at + 0.62 + 0.055 * k, gain: 0.06, pan: 0.4 - 0.1 * k });
    })],
    lamp_on: [3, -10, s => {
        mix(s, clank(170, 0.6), { gain: 0.9 }); mix(s, knock(110), { gain: 1 });
        const hum = new Float32Array(Math.round(2.6 * 44100));
        for (let i = 0; i < hum.length; i++) { const t = i / 44100; hum[i] = Math.sin(2 * Math.PI * 100 * t) + 0.5 * Math.sin(2 * Math.PI * 200 * t) + 0.25 * Math.sin(2 * Math.PI * 400 * t); }
        // The hum swells for 0.5 s, holds until 0.8 and then dies away to about 4% of its peak, so
        // the end of the array makes no click.
        mix(s, shape(hum, t => 0.22 * Math.min(1, t / 0.5) * Math.exp(-Math.max(0, t - 0.8) * 1.8)), { at: 0.1 });
        mix(s, strike(1174.66, [[1, 0.5, 2.2], [2, 0.2, 1.4], [1.498, 0.25, 1.8]], { attack: 0.25 }), { at: 0.2, gain: 0.5 });
    }],
    lamp_off: [2.6, -7, s => {
        mix(s, knock(62), { gain: 1.6 }); mix(s, clank(120, 1), { gain: 0.7 });
        const drop = new Float32Array(Math.round(2.2 * 44100));
        let phase = 0;
        // Pitch and loudness fall at the same rate, from 210 Hz to under 8 Hz at 2.2 s, like a
        // machine running down.
        for (let i = 0; i < drop.length; i++) { const t = i / 44100; phase += 2 * Math.PI * 210 * Math.exp(-1.5 * t) / 44100; drop[i] = (Math.sin(phase) + 0.4 * Math.sin(2 * phase)) * Math.exp(-1.5 * t); }
        mix(s, drop, { at: 0.04, gain: 0.6 });
    }],
    // Five notes, short long, short long long: the tune that all music of the story grows from.
    whistle: [4.4, -14, s => {
        let at = 0.1;
        // The long notes use 1174.66 Hz, the same frequency that rings in `lamp_on`.
        for (const [pitch, seconds] of [[880, 0.26], [1174.66, 0.8], [880, 0.26], [1174.66, 0.8], [1479.98, 1.25]]) {
            const tone = new Float32Array(Math.round((seconds + 0.05) * 44100));
            let phase = 0;
            for (let i = 0; i < tone.length; i++) {
                const t = i / 44100;
                // Each note is reached from a little below and trembles once it is held.
                phase += 2 * Math.PI * pitch * (1 - 0.035 * Math.exp(-t * 38) + 0.006 * Math.min(1, t / 0.3) * Math.sin(34 * t)) / 44100;
                tone[i] = Math.sin(phase) + 0.05 * Math.sin(2 * phase);
            }
            const air = filter(noise(seconds + 0.05, Math.round(pitch)), 'band', pitch, 9);
            // Rises in 35 ms and reaches zero at seconds + 0.04, before the next note starts at
            // seconds + 0.045. The arrays overlap by 5 ms, but only in silence.
            const breath = t => Math.min(1, t / 0.035) * Math.min(1, Math.max(0, (seconds + 0.04 - t) / 0.07));
            mix(s, shape(tone, breath), { at, gain: 0.5, pan: -0.25 });
            mix(s, shape(air, breath), { at, gain: 0.16, pan: -0.25 });
            at += seconds + 0.045;
        }
    }],
    match: [1.5, -13, s => {
        mix(s, shape(filter(noise(0.24, 4), 'high', 2600, 0.8), t => (0.5 + 0.5 * Math.sin(260 * t)) * Math.sin(Math.PI * t / 0.24)), { gain: 0.8 });
        mix(s, shape(filter(noise(1.1, 6), 'band', t => 2200 * Math.exp(-2 * t) + 500, 0.8), t => Math.min(1, t / 0.03) * Math.exp(-t * 5)), { at: 0.2, gain: 1.1 });
    }],
    horn: [3.4, -10, s => {
        for (const [frequency, pan] of [[146.83, -0.2], [220, 0.2]]) {
            const tone = new Float32Array(Math.round(2.4 * 44100));
            // Eight harmonics, weaker as they rise. All share one wobble factor, so they stay in
            // tune with each other. `tone` begins as zeros, which the += relies on.
            for (let i = 0; i < tone.length; i++) { const t = i / 44100; for (let k = 1; k < 9; k++) tone[i] += Math.sin(2 * Math.PI * frequency * k * t * (1 + 0.0015 * Math.sin(5 * t))) / k ** 1.15; }
            mix(s, shape(filter(tone, 'low', 900, 0.8), t => Math.min(1, t / 0.18) * Math.min(1, Math.max(0, (2.4 - t) / 0.5))), { pan, gain: 0.5 });
        }
    }],
    pencil: [1.3, -19, s => [0, 0.17, 0.4, 0.52, 0.76].forEach((at, i) => mix(s, shape(filter(noise(0.15, 40 + i), 'band', 3100 + 260 * i, 1.2), t => Math.sin(Math.PI * Math.min(1, t / 0.15))), { at, gain: 0.8, pan: 0.1 * i }))],
    splash: [1.9, -8, s => {
        mix(s, shape(filter(noise(1.6, 9), 'band', t => 1700 * Math.exp(-2.4 * t) + 260, 0.6), t => Math.min(1, t / 0.015) * Math.exp(-t * 3.2)), { gain: 1.6 });
        mix(s, shape(filter(noise(1, 19), 'low', 180, 0.7), fall(7)), { gain: 2.2 });
    }],
    click: [0.4, -15, s => { mix(s, clank(900, 0.12), { gain: 0.4 }); mix(s, knock(300, 0.8), { gain: 0.7 }); }],
};

// The key becomes the file name. `seconds` sets both the length of the silence and the end of the
// fade, so the reverb dies out within the stated time.
for (const [name, [seconds, level, build]] of Object.entries(effects)) {
    const sound = silence(seconds);
    build(sound);
    save(`${folder}/${name}.ogg`, sound, { level, quality: 3, effects: `reverb 28 55 60 100 0 -2 fade t 0 ${seconds} 0.25`.split(' ') });
}
save(`${folder}/sea.ogg`, sea(), { level: -13, quality: 2, repeats: true });
save(`${folder}/gale.ogg`, gale(), { level: -10, quality: 2, repeats: true });
