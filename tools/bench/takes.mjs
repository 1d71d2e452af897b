// Creates takes with a synthesizer other than the app's, and makes them sound as if recorded in a room or by a phone.
// Needs Debian's fluidsynth, fluid-soundfont-gm and sox (apt-get install --no-install-recommends).
import { execFile } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { mkdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { promisify } from 'node:util';

export const RATE = 48000;
const SOUNDFONT = process.env.FLUID_BANK ?? '/usr/share/sounds/sf2/FluidR3_GM.sf2';
/** Cache for takes, because creating one is slower than grading it. */
const FOLDER = 'dist/takes';
const RAW = ['-t', 'f32', '-r', String(RATE)];

const runProgram = promisify(execFile);
const toBytes = (samples) => new Uint8Array(samples.buffer, samples.byteOffset, samples.byteLength);

async function getOrCreate(input, recipe, create) {
  await mkdir(FOLDER, { recursive: true });
  const filePath = `${FOLDER}/${createHash('sha1').update(input).update(recipe).digest('hex')}`;
  if (!existsSync(filePath)) {
    await writeFile(`${filePath}.in`, input);
    await create(`${filePath}.in`, `${filePath}.out`);
    await rename(`${filePath}.out`, filePath);
    await rm(`${filePath}.in`);
  }
  return new Float32Array(new Uint8Array(await readFile(filePath)).buffer);
}

/** Converts a MIDI file to mono samples without reverb. */
export async function synthesizeMidi(midi) {
  const options = `-niq -R0 -C0 -g0.5 -r${RATE} -Traw -Ofloat -o synth.dynamic-sample-loading=1`.split(' ');
  const stereoSamples = await getOrCreate(midi, options.join(), (inputPath, outputPath) =>
    runProgram('fluidsynth', [...options, '-F', outputPath, SOUNDFONT, inputPath]),
  );
  return Float32Array.from(
    { length: stereoSamples.length / 2 },
    (_, i) => (stereoSamples[2 * i] + stereoSamples[2 * i + 1]) / 2,
  );
}

/** `effects` are options of sox, such as "reverb 50". */
export const applySoxEffects = (samples, effects) =>
  getOrCreate(toBytes(samples), effects, (inputPath, outputPath) =>
    runProgram('sox', ['-R', ...RAW, '-c1', inputPath, ...RAW, '-c1', outputPath, ...effects.split(' ')]),
  );

/** Scales the samples so that the loudest one is at `decibels` dBFS. */
export function setPeakLevel(samples, decibels) {
  let peak = 1e-9;
  for (const value of samples) peak = Math.max(peak, Math.abs(value));
  const gain = 10 ** (decibels / 20) / peak;
  return samples.map((value) => value * gain);
}

/** The result is as long as `first`, even if `second` is longer. */
export const mixSamples = (first, second) => (second ? first.map((value, i) => value + (second[i] ?? 0)) : first);

export const roundTo16Bits = (samples) => samples.map((value) => Math.round(value * 32767) / 32767);
