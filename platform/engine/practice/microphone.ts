import { permissionState } from '../../device/permissions';
import type { Heard } from './microphone.worklet';
// oxlint-disable-next-line import/default -- the bundler answers with the file's address
import workletUrl from './microphone.worklet.ts?worker&url';

/** An open microphone: records until it's closed. */
export class Microphone {
  private readonly pieces: Heard[] = [];

  private constructor(
    private readonly stream: MediaStream,
    private readonly node: AudioWorkletNode,
  ) {
    node.port.onmessage = ({ data }: MessageEvent<Heard>) => void this.pieces.push(data);
  }

  /** Rejects when there is none, or when the user doesn't let us have it. */
  static async open(context: AudioContext): Promise<Microphone> {
    if ((await permissionState('microphone')) === 'denied') throw new Error('The microphone may not be used.');
    await context.audioWorklet.addModule(workletUrl);
    // Made for speech, these would take music away.
    const audio = { echoCancellation: false, noiseSuppression: false, autoGainControl: false };
    const stream = await navigator.mediaDevices.getUserMedia({ audio });
    const node = new AudioWorkletNode(context, 'microphone', { numberOfOutputs: 0 });
    context.createMediaStreamSource(stream).connect(node);
    return new Microphone(stream, node);
  }

  /** It was unplugged, or the user has taken it away. Not told after `close`. */
  onLost(listener: () => void) {
    this.stream.getTracks().forEach((track) => track.addEventListener('ended', listener));
  }

  close() {
    this.stream.getTracks().forEach((track) => track.stop());
    this.node.disconnect();
  }

  /** What was heard between two times of the audio clock. */
  between(from: number, to: number): Float32Array<ArrayBuffer> {
    const { sampleRate } = this.node.context;
    const samples = new Float32Array(Math.max(0, Math.round((to - from) * sampleRate)));
    for (const piece of this.pieces) {
      const at = Math.round((piece.time - from) * sampleRate);
      if (at > -piece.samples.length && at < samples.length) {
        samples.set(piece.samples.subarray(Math.max(0, -at), samples.length - at), Math.max(0, at));
      }
    }
    return samples;
  }
}
