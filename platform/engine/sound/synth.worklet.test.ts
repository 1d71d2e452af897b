import { readFile } from 'node:fs/promises';
import type { SpessaSynthProcessor } from 'spessasynth_core';
import { expect, test, vi } from 'vitest';
import type { SynthCall } from './synth.worklet';

/** The parts of an audio processor that the browser uses, and the synthesizer in it. */
interface Processor {
  port: { onmessage(event: { data: SynthCall }): void };
  process(inputs: Float32Array[][], outputs: Float32Array[][]): boolean;
  synth: SpessaSynthProcessor;
}

const SAMPLE_RATE = 44100;
const BLOCK_SIZE = 128;

/** Starts the processor as a browser does, and returns it with a function that plays 50 ms and returns their peak. */
async function startProcessor() {
  const postMessage = vi.fn();
  let createProcessor!: () => Processor;
  vi.stubGlobal('sampleRate', SAMPLE_RATE);
  vi.stubGlobal(
    'AudioWorkletProcessor',
    class {
      port = { postMessage };
    },
  );
  vi.stubGlobal('registerProcessor', (_: string, Processor: new () => Processor) => {
    createProcessor = () => new Processor();
  });
  await import('./synth.worklet');
  const processor = createProcessor();
  const bank = new Uint8Array(await readFile('assets/default_font.sf2')).buffer;
  processor.port.onmessage({ data: { bank } });
  await expect.poll(() => postMessage.mock.calls).toEqual([[undefined]]);

  let time = 0;
  function play() {
    let peak = 0;
    for (const end = time + 0.05; time < end; time += BLOCK_SIZE / SAMPLE_RATE) {
      vi.stubGlobal('currentTime', time);
      const output = [new Float32Array(BLOCK_SIZE), new Float32Array(BLOCK_SIZE)];
      processor.process([], [output]);
      peak = Math.max(peak, ...output[0]!);
    }
    return peak;
  }
  return { processor, play };
}

test('a note that fails while it sounds doesn’t silence the notes after it', async () => {
  const { processor, play } = await startProcessor();
  const playNote = (pitch: number) =>
    processor.port.onmessage({ data: { note: { channel: 0, pitch, velocity: 100, start: 0, end: 60 } } });
  playNote(60);
  expect(play()).toBeGreaterThan(0.01);
  const { voices } = Reflect.get(processor.synth, 'synthCore') as {
    voices: { isActive: boolean; wavetable: unknown }[];
  };
  for (const voice of voices) if (voice.isActive) voice.wavetable = undefined;
  expect(play()).toBeLessThan(0.01);
  playNote(64);
  expect(play()).toBeGreaterThan(0.01);
});
