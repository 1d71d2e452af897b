import FFT from 'fft.js';

interface Plan {
  fft: FFT;
  input: Float64Array;
  output: number[];
  strengths: Float32Array;
}
const plans = new Map<number, Plan>();
const hills = new Map<number, Float64Array>();

function planOf(size: number): Plan {
  const fft = new FFT(size);
  return {
    fft,
    input: new Float64Array(size),
    output: fft.createComplexArray(),
    strengths: new Float32Array(size / 2),
  };
}

/** Creates a Hann window, which fades samples in and out so that their edges don't affect the spectrum. */
const hillOf = (size: number) =>
  Float64Array.from({ length: size }, (_, i) => 0.5 - 0.5 * Math.cos((2 * Math.PI * i) / size));

function kept<Value>(map: Map<number, Value>, size: number, make: (size: number) => Value): Value {
  const value = map.get(size) ?? make(size);
  map.set(size, value);
  return value;
}

/**
 * Returns the strength of each frequency in `size` samples from index `at`. `length` is a power of two and sets the
 * resolution. The next call may overwrite the result.
 */
export function computeSpectrum(samples: Float32Array, at: number, size: number, length = size): Float32Array {
  const { fft, input, output, strengths } = kept(plans, length, planOf);
  const hill = kept(hills, size, hillOf);
  const end = Math.min(size, samples.length - at);
  input.fill(0);
  for (let i = Math.max(0, -at); i < end; i++) input[i] = samples[at + i]! * hill[i]!;
  fft.realTransform(output, input);
  for (let i = 0; i < strengths.length; i++) strengths[i] = Math.sqrt(output[2 * i]! ** 2 + output[2 * i + 1]! ** 2);
  return strengths;
}
