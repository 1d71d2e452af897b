declare module 'fft.js' {
  export default class FFT {
    /** `size` must be a power of two. */
    constructor(size: number);
    createComplexArray(): number[];
    /** Fills the first half of `output` with pairs of real and imaginary numbers. */
    realTransform(output: number[], input: ArrayLike<number>): void;
  }
}
