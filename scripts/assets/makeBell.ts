// Makes public/sounds/bell_water.wav, the soft bell of a finished task: `node scripts/assets/makeBell.ts`.
import { mkdirSync, writeFileSync } from 'node:fs';

const SAMPLE_RATE = 22_050;
const SECONDS = 0.8;
const PEAK = 0.3;

/** Partials of a small bell: frequency in hertz, loudness, and seconds until only a third is left. */
const PARTIALS = [
  { frequency: 1046.5, loudness: 1, decay: 0.18 },
  { frequency: 1568, loudness: 0.45, decay: 0.14 },
  { frequency: 2793, loudness: 0.2, decay: 0.07 },
  { frequency: 4270, loudness: 0.07, decay: 0.035 },
];

/** A drop of water: its pitch rises quickly while it fades. */
const DROP = { from: 420, to: 1046.5, rise: 0.05, loudness: 0.6, decay: 0.035 };

const wave = (turns: number) => Math.sin(2 * Math.PI * turns);

function dropAt(time: number): number {
  const glide = DROP.rise * (1 - Math.exp(-time / DROP.rise));
  const turns = DROP.to * time - (DROP.to - DROP.from) * glide;
  return DROP.loudness * Math.exp(-time / DROP.decay) * wave(turns);
}

function soundAt(time: number): number {
  const bell = PARTIALS.map(
    ({ frequency, loudness, decay }) => loudness * Math.exp(-time / decay) * wave(frequency * time),
  );
  // Both ends run to silence, or they would click.
  const edges = Math.min(1, time / 0.004, (SECONDS - time) / 0.1);
  return edges * (dropAt(time) + bell.reduce((sum, partial) => sum + partial, 0));
}

const samples = Array.from({ length: SAMPLE_RATE * SECONDS }, (_, at) => soundAt(at / SAMPLE_RATE));
const loudest = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);

const header = Buffer.alloc(44);
const dataLength = samples.length * 2;
header.write('RIFF', 0);
header.writeUInt32LE(36 + dataLength, 4);
header.write('WAVEfmt ', 8);
header.writeUInt32LE(16, 16);
header.writeUInt16LE(1, 20); // plain samples
header.writeUInt16LE(1, 22); // one channel
header.writeUInt32LE(SAMPLE_RATE, 24);
header.writeUInt32LE(SAMPLE_RATE * 2, 28); // bytes a second
header.writeUInt16LE(2, 32); // bytes a sample
header.writeUInt16LE(16, 34); // bits a sample
header.write('data', 36);
header.writeUInt32LE(dataLength, 40);

const data = Buffer.alloc(dataLength);
samples.forEach((sample, at) => data.writeInt16LE(Math.round((sample / loudest) * PEAK * 32_767), at * 2));

const folder = new URL('../../public/sounds/', import.meta.url);
mkdirSync(folder, { recursive: true });
writeFileSync(new URL('bell_water.wav', folder), Buffer.concat([header, data]));
