import { readFile } from 'node:fs/promises';
import { createEncoder } from 'wasm-media-encoders';
import { joinBytes } from '../score/scoreFile';
import type { Audio } from './wavFile';

export async function encodeMp3({ sampleRate, channels }: Audio): Promise<Uint8Array<ArrayBuffer>> {
  const encoder = await createEncoder('audio/mpeg', await readFile('node_modules/wasm-media-encoders/wasm/mp3.wasm'));
  encoder.configure({ sampleRate, channels: channels.length === 1 ? 1 : 2, bitrate: 160 });
  const length = channels[0]?.length ?? 0;
  const encodedBlocks: Uint8Array[] = [];
  for (let offset = 0; offset < length; offset += sampleRate) {
    encodedBlocks.push(
      encoder.encode(channels.map((channel) => channel.subarray(offset, offset + sampleRate))).slice(),
    );
  }
  return joinBytes([...encodedBlocks, encoder.finalize().slice()]);
}
