// Lip movement for lines without a recorded voice: how far the mouth opens, thirty times a second.
import { mkdirSync, writeFileSync } from 'node:fs';
import { dice } from '../lib/draw.mjs';

const folder = `${process.argv[2]}/lips`;
const rate = 30;

mkdirSync(folder, { recursive: true });
for (const [name, seconds, loud] of [['word', 0.45, 0.8], ['short', 1.1, 0.85], ['long', 2.1, 0.85], ['shout', 0.9, 1]]) {
    const roll = dice(name.length);
    const levels = new Float32Array(Math.round(seconds * rate));
    // Syllables of uneven length, with a breath between some of them.
    for (let at = 0; at < levels.length;) {
        const length = Math.round(roll(4, 7.5));
        const open = loud * roll(0.55, 1);
        for (let i = 0; i < length && at + i < levels.length; i++) levels[at + i] = open * Math.sin(Math.PI * (i + 0.5) / length);
        at += length + (roll() < 0.2 ? 2 : 0);
    }
    const file = Buffer.alloc(12 + 4 * levels.length);
    file.writeUInt32LE(1, 4);
    file.writeInt16LE(rate, 8);
    file.writeInt16LE(levels.length, 10);
    levels.forEach((level, i) => file.writeFloatLE(level, 12 + 4 * i));
    writeFileSync(`${folder}/${name}.lip`, file);
}
