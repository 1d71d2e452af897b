/** Number of samples that are sent to the page at a time. */
const PIECE = 2048;

export interface Heard {
  /** Time of the first sample, in seconds of the audio clock. */
  time: number;
  samples: Float32Array<ArrayBuffer>;
}

class Microphone extends AudioWorkletProcessor {
  private piece = new Float32Array(PIECE);
  private filled = 0;
  private isOpen = true;

  constructor() {
    super();
    this.port.onmessage = () => (this.isOpen = false);
  }

  process([input]: Float32Array[][]) {
    const block = input?.[0];
    if (!block) return this.isOpen;
    this.piece.set(block, this.filled);
    this.filled += block.length;
    if (this.filled === PIECE) {
      const heard: Heard = { time: currentTime + (block.length - PIECE) / sampleRate, samples: this.piece };
      this.port.postMessage(heard, [this.piece.buffer]);
      this.piece = new Float32Array(PIECE);
      this.filled = 0;
    }
    return this.isOpen;
  }
}

registerProcessor('microphone', Microphone);
