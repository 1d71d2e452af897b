export interface Audio {
  sampleRate: number;
  channels: Float32Array[];
}

/** Writes 16-bit samples. */
export function encodeWav({ sampleRate, channels }: Audio): Uint8Array<ArrayBuffer> {
  const length = channels[0]?.length ?? 0;
  const frame = channels.length * 2;
  const size = length * frame;
  const view = new DataView(new ArrayBuffer(44 + size));
  const text = (at: number, value: string) => new Uint8Array(view.buffer, at).set(new TextEncoder().encode(value));
  text(0, 'RIFF');
  view.setUint32(4, 36 + size, true);
  text(8, 'WAVEfmt ');
  view.setUint32(16, 16, true);
  view.setUint16(20, 1, true);
  view.setUint16(22, channels.length, true);
  view.setUint32(24, sampleRate, true);
  view.setUint32(28, sampleRate * frame, true);
  view.setUint16(32, frame, true);
  view.setUint16(34, 16, true);
  text(36, 'data');
  view.setUint32(40, size, true);
  channels.forEach((channel, c) => {
    for (let i = 0; i < length; i++)
      view.setInt16(44 + i * frame + c * 2, Math.max(-1, Math.min(1, channel[i]!)) * 32767, true);
  });
  return new Uint8Array(view.buffer);
}
