import { getPermissionState } from '../../device/permissions';
import type { AudioChunk } from './microphone.worklet';
// oxlint-disable-next-line import/default -- with `?url`, the bundler exports the file's URL
import workletUrl from './microphone.worklet.ts?worker&url';

/**
 * Time in ms after which a muted microphone counts as lost. Some are muted for a moment, for example while they open, and
 * Chromium only checks once a second whether they still are.
 */
const MUTE_DELAY = 3000;

/** An open microphone: records until it's closed. */
export class Microphone {
  private readonly chunks: AudioChunk[] = [];

  private constructor(
    private readonly stream: MediaStream,
    private readonly source: AudioNode,
    private readonly node: AudioWorkletNode,
  ) {
    node.port.onmessage = ({ data }: MessageEvent<AudioChunk>) => void this.chunks.push(data);
  }

  /** Rejects if there is no microphone or the user doesn't allow its use. */
  static async open(context: AudioContext): Promise<Microphone> {
    if ((await getPermissionState('microphone')) === 'denied') throw new Error('The microphone may not be used.');
    await context.audioWorklet.addModule(workletUrl);
    // These filters are made for speech and would remove parts of the music.
    const audio = { echoCancellation: false, noiseSuppression: false, autoGainControl: false };
    const stream = await navigator.mediaDevices.getUserMedia({ audio });
    // With one channel, the browser mixes the inputs of an audio interface. The instrument can be in any of them.
    const node = new AudioWorkletNode(context, 'microphone', {
      numberOfOutputs: 0,
      channelCount: 1,
      channelCountMode: 'explicit',
    });
    const source = context.createMediaStreamSource(stream);
    source.connect(node);
    return new Microphone(stream, source, node);
  }

  /** Calls `listener` if the microphone is unplugged or muted, or its permission revoked, but not after `close`. */
  onLost(listener: () => void) {
    for (const track of this.stream.getTracks()) {
      track.onended = listener;
      const checkMute = () => setTimeout(() => track.muted && track.readyState === 'live' && listener(), MUTE_DELAY);
      track.onmute = checkMute;
      // If the microphone was already muted when it opened, there may be no event.
      checkMute();
    }
  }

  close() {
    for (const track of this.stream.getTracks()) {
      track.onended = track.onmute = null;
      track.stop();
    }
    // Disconnect the microphone. Otherwise, its silence would be recorded for as long as the page is open.
    this.source.disconnect();
    this.node.port.postMessage('end');
    this.node.port.close();
  }

  /** Returns the samples between two times of the audio clock, and discards the whole recording so far. */
  extractSamples(from: number, to: number): Float32Array<ArrayBuffer> {
    const { sampleRate } = this.node.context;
    const samples = new Float32Array(Math.max(0, Math.round((to - from) * sampleRate)));
    for (const chunk of this.chunks.splice(0)) {
      const offset = Math.round((chunk.time - from) * sampleRate);
      if (offset > -chunk.samples.length && offset < samples.length) {
        samples.set(chunk.samples.subarray(Math.max(0, -offset), samples.length - offset), Math.max(0, offset));
      }
    }
    return samples;
  }
}
