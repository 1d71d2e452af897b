/** Sample rate in Hz that is enough for grading. Higher rates, such as a microphone's, take longer to analyze. */
const ENOUGH = 11_025;
/** Length of the filter on each side, in samples of the result. */
const REACH = 5;

/** Reduces the sample rate. A low-pass filter prevents aliasing. */
export function downsample(samples: Float32Array, sampleRate: number): { samples: Float32Array; sampleRate: number } {
  const factor = Math.floor(sampleRate / ENOUGH);
  if (factor < 2) return { samples, sampleRate };
  const reach = REACH * factor;
  const weights = Float32Array.from({ length: reach }, (_, i) => (sinc(i / factor) * sinc(i / reach)) / factor);
  const fewer = new Float32Array(Math.floor(samples.length / factor));
  for (let i = REACH; i < fewer.length - REACH; i++) {
    const at = i * factor;
    let sum = samples[at]! * weights[0]!;
    for (let step = 1; step < reach; step++) sum += (samples[at - step]! + samples[at + step]!) * weights[step]!;
    fewer[i] = sum;
  }
  return { samples: fewer, sampleRate: sampleRate / factor };
}

const sinc = (x: number) => (x ? Math.sin(Math.PI * x) / (Math.PI * x) : 1);
