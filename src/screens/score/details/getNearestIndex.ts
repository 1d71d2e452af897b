/** The place of the number that is nearest to a value; the first of two that are equally near. */
export function getNearestIndex(numbers: number[], value: number) {
  'worklet';
  const distances = numbers.map((number) => Math.abs(number - value));
  return distances.indexOf(Math.min(...distances));
}
