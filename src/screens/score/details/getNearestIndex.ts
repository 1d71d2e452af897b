/** Returns the index of the number nearest to `value`. If two are equally near, the first one wins. */
export function getNearestIndex(numbers: number[], value: number) {
  const distances = numbers.map((number) => Math.abs(number - value));
  return distances.indexOf(Math.min(...distances));
}
