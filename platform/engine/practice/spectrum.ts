import FFT from 'fft.js';

interface Plan {
  fft: FFT;
  input: Float64Array;
  output: number[];
  strengths: Float32Array;
}
const plans = new Map<number, Plan>();
const hannWindows = new Map<number, Float64Array>();

function createPlan(size: number): Plan {
  const fft = new FFT(size);
  return {
    fft,
    input: new Float64Array(size),
    output: fft.createComplexArray(),
    strengths: new Float32Array(size / 2),
  };
}

/** Creates a Hann window, which fades samples in and out so that their edges don't affect the spectrum. */
const createHannWindow = (size: number) =>
  Float64Array.from({ length: size }, (_, i) => 0.5 - 0.5 * Math.cos((2 * Math.PI * i) / size));

function getOrCreate<Value>(map: Map<number, Value>, size: number, create: (size: number) => Value): Value {
  const value = map.get(size) ?? create(size);
  map.set(size, value);
  return value;
}

/**
 * Returns the strength of each frequency in `size` samples from index `offset`. `fftSize` is a power of two and sets
 * the resolution. The next call may overwrite the result.
 */
export function computeSpectrum(samples: Float32Array, offset: number, size: number, fftSize = size): Float32Array {
  const { fft, input, output, strengths } = getOrCreate(plans, fftSize, createPlan);
  const hannWindow = getOrCreate(hannWindows, size, createHannWindow);
  const end = Math.min(size, samples.length - offset);
  input.fill(0);
  for (let i = Math.max(0, -offset); i < end; i++) input[i] = samples[offset + i]! * hannWindow[i]!;
  fft.realTransform(output, input);
  for (let i = 0; i < strengths.length; i++) strengths[i] = Math.sqrt(output[2 * i]! ** 2 + output[2 * i + 1]! ** 2);
  return strengths;
}
