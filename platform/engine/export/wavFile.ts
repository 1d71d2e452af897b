/**
 * Packs audio channels into a WAV file in memory: a 44-byte header, then interleaved samples, with
 * little-endian numbers.
 */
export interface Audio {
  sampleRate: number;
  channels: Float32Array[];
}

/** Writes 16-bit samples. */
export function encodeWav({ sampleRate, channels }: Audio): Uint8Array<ArrayBuffer> {
  // The first channel sets the length. Longer ones are cut off, and shorter ones end in zeros,
  // because `setInt16` stores NaN as 0.
  const frameCount = channels[0]?.length ?? 0;
  const frameSize = channels.length * 2;
  const dataSize = frameCount * frameSize;
  const view = new DataView(new ArrayBuffer(44 + dataSize));
  const writeText = (offset: number, value: string) =>
    new Uint8Array(view.buffer, offset).set(new TextEncoder().encode(value));
  writeText(0, 'RIFF');
  view.setUint32(4, 36 + dataSize, true);
  writeText(8, 'WAVEfmt ');
  view.setUint32(16, 16, true);
  view.setUint16(20, 1, true);
  view.setUint16(22, channels.length, true);
  view.setUint32(24, sampleRate, true);
  view.setUint32(28, sampleRate * frameSize, true);
  view.setUint16(32, frameSize, true);
  view.setUint16(34, 16, true);
  writeText(36, 'data');
  view.setUint32(40, dataSize, true);
  channels.forEach((channel, c) => {
    // Without the clamping, 1.2 would wrap around to a negative sample.
    for (let i = 0; i < frameCount; i++)
      view.setInt16(44 + i * frameSize + c * 2, Math.max(-1, Math.min(1, channel[i]!)) * 32767, true);
  });
  return new Uint8Array(view.buffer);
}
