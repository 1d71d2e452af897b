/** Samples a second that hold all tones that are listened for. A microphone gives four times as many, and so the work. */
const ENOUGH = 11_025;
/** Of the filter, in new samples to either side. */
const REACH = 5;

/** The same sound in fewer samples. What is too high for them is filtered out: it would come back as lower tones. */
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
