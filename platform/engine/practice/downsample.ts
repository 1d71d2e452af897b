/** Sample rate in Hz that is enough for grading. Higher rates, such as a microphone's, take longer to analyze. */
const TARGET_SAMPLE_RATE = 11_025;
/** Length of the filter on each side, in samples of the result. */
const FILTER_RADIUS = 5;

/** Reduces the sample rate. A low-pass filter prevents aliasing. */
export function downsample(samples: Float32Array, sampleRate: number): { samples: Float32Array; sampleRate: number } {
  const factor = Math.floor(sampleRate / TARGET_SAMPLE_RATE);
  if (factor < 2) return { samples, sampleRate };
  const radius = FILTER_RADIUS * factor;
  const weights = Float32Array.from({ length: radius }, (_, i) => (sinc(i / factor) * sinc(i / radius)) / factor);
  const result = new Float32Array(Math.floor(samples.length / factor));
  for (let i = FILTER_RADIUS; i < result.length - FILTER_RADIUS; i++) {
    const center = i * factor;
    let sum = samples[center]! * weights[0]!;
    for (let step = 1; step < radius; step++)
      sum += (samples[center - step]! + samples[center + step]!) * weights[step]!;
    result[i] = sum;
  }
  return { samples: result, sampleRate: sampleRate / factor };
}

const sinc = (x: number) => (x ? Math.sin(Math.PI * x) / (Math.PI * x) : 1);
