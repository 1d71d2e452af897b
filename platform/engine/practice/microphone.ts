import { getPermissionState } from '../../device/permissions';
import type { Heard } from './microphone.worklet';
// oxlint-disable-next-line import/default -- the bundler answers with the file's address
import workletUrl from './microphone.worklet.ts?worker&url';

/** An open microphone: records until it's closed. */
export class Microphone {
  private readonly pieces: Heard[] = [];

  private constructor(
    private readonly stream: MediaStream,
    private readonly source: AudioNode,
    private readonly node: AudioWorkletNode,
  ) {
    node.port.onmessage = ({ data }: MessageEvent<Heard>) => void this.pieces.push(data);
  }

  /** Rejects when there is none, or when the user doesn't let us have it. */
  static async open(context: AudioContext): Promise<Microphone> {
    if ((await getPermissionState('microphone')) === 'denied') throw new Error('The microphone may not be used.');
    await context.audioWorklet.addModule(workletUrl);
    // Made for speech, these would take music away.
    const audio = { echoCancellation: false, noiseSuppression: false, autoGainControl: false };
    const stream = await navigator.mediaDevices.getUserMedia({ audio });
    const node = new AudioWorkletNode(context, 'microphone', { numberOfOutputs: 0 });
    const source = context.createMediaStreamSource(stream);
    source.connect(node);
    return new Microphone(stream, source, node);
  }

  /** It was unplugged, or the user has taken it away. Not told after `close`. */
  onLost(listener: () => void) {
    for (const track of this.stream.getTracks()) track.onended = listener;
  }

  close() {
    for (const track of this.stream.getTracks()) {
      track.onended = null;
      track.stop();
    }
    // A stopped one goes on as silence, which would be recorded as long as the page lives.
    this.source.disconnect();
    this.node.port.postMessage('end');
    this.node.port.close();
  }

  /** What was heard between two times of the audio clock. Can be read once. */
  between(from: number, to: number): Float32Array<ArrayBuffer> {
    const { sampleRate } = this.node.context;
    const samples = new Float32Array(Math.max(0, Math.round((to - from) * sampleRate)));
    for (const piece of this.pieces.splice(0)) {
      const at = Math.round((piece.time - from) * sampleRate);
      if (at > -piece.samples.length && at < samples.length) {
        samples.set(piece.samples.subarray(Math.max(0, -at), samples.length - at), Math.max(0, at));
      }
    }
    return samples;
  }
}
