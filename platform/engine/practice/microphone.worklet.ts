/** Number of samples that are sent to the page at a time. */
const CHUNK_SIZE = 2048;

export interface AudioChunk {
  /** Time of the first sample, in seconds of the audio clock. */
  time: number;
  samples: Float32Array<ArrayBuffer>;
}

class Microphone extends AudioWorkletProcessor {
  private samples = new Float32Array(CHUNK_SIZE);
  private sampleCount = 0;
  private isOpen = true;

  constructor() {
    super();
    this.port.onmessage = () => (this.isOpen = false);
  }

  process([input]: Float32Array[][]) {
    const block = input?.[0];
    if (!block) return this.isOpen;
    this.samples.set(block, this.sampleCount);
    this.sampleCount += block.length;
    if (this.sampleCount === CHUNK_SIZE) {
      const chunk: AudioChunk = { time: currentTime + (block.length - CHUNK_SIZE) / sampleRate, samples: this.samples };
      this.port.postMessage(chunk, [this.samples.buffer]);
      this.samples = new Float32Array(CHUNK_SIZE);
      this.sampleCount = 0;
    }
    return this.isOpen;
  }
}

registerProcessor('microphone', Microphone);
