import FFT from 'fft.js';

interface Plan {
  fft: FFT;
  input: Float64Array;
  output: number[];
}
const plans = new Map<number, Plan>();
const hills = new Map<number, Float64Array>();

function planOf(size: number): Plan {
  const fft = new FFT(size);
  return { fft, input: new Float64Array(size), output: fft.createComplexArray() };
}

/** Fades a stretch in and out, so that its edges don't sound. */
const hillOf = (size: number) =>
  Float64Array.from({ length: size }, (_, i) => 0.5 - 0.5 * Math.cos((2 * Math.PI * i) / size));

function kept<Value>(map: Map<number, Value>, size: number, make: (size: number) => Value): Value {
  const value = map.get(size) ?? make(size);
  map.set(size, value);
  return value;
}

/** How strong each frequency is in `size` samples from `at` on. `length`, a power of two, says how finely it is divided. */
export function spectrumOf(samples: Float32Array, at: number, size: number, length = size): Float32Array {
  const { fft, input, output } = kept(plans, length, planOf);
  const hill = kept(hills, size, hillOf);
  input.fill(0);
  for (let i = 0; i < size; i++) input[i] = (samples[at + i] ?? 0) * hill[i]!;
  fft.realTransform(output, input);
  const strengths = new Float32Array(length / 2);
  for (let i = 0; i < strengths.length; i++) strengths[i] = Math.sqrt(output[2 * i]! ** 2 + output[2 * i + 1]! ** 2);
  return strengths;
}
