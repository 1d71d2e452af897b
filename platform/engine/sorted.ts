/** Binary search in lists that are sorted by a number, such as notes by second or bars by quarter. */

type Keyed<K extends string> = Record<K, number>;

/** Returns the index of the first entry whose `key` is at least `value`, or the list's length if there is none. */
export function findFirstIndexFrom<K extends string>(list: readonly Keyed<K>[], key: K, value: number): number {
  let low = 0;
  let high = list.length;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (list[middle]![key] < value - 1e-6) low = middle + 1;
    else high = middle;
  }
  return low;
}

/** Returns the index of the last entry whose `key` is at most `value`, or 0 if there is none. */
export function findLastIndexUpTo<K extends string>(list: readonly Keyed<K>[], key: K, value: number): number {
  return Math.max(0, findFirstIndexFrom(list, key, value + 2e-6) - 1);
}

export function findLastUpTo<K extends string, T extends Keyed<K>>(
  list: readonly T[],
  key: K,
  value: number,
): T | undefined {
  return list[findLastIndexUpTo(list, key, value)];
}
