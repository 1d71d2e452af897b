const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
const isSimple = (value: unknown) => typeof value !== 'object';
const getKind = (value: unknown) => (Array.isArray(value) ? 'list' : isObject(value) ? 'object' : 'simple');

/**
 * Returns a stored value in the shape of `first`. Parts that don't fit, for example from another version of the app,
 * are replaced by those of `first`, and `report` is called with their names.
 *
 * Strings, numbers and booleans count as the same shape, and also fit if `first` is null. Null entries are removed from
 * lists of objects, and reported. Other lists keep them, because JSON stores `undefined` as null.
 */
export function coerceToShape<Value>(
  first: Value,
  stored: unknown,
  name: string,
  report: (name: string) => void,
): Value {
  if (first === undefined) return stored as Value;
  if (getKind(stored) !== getKind(first) || (stored === null && first !== null)) {
    report(name);
    return first;
  }
  if (Array.isArray(stored)) {
    const things = stored.some(isSimple) ? stored : stored.filter((entry) => entry !== null);
    if (things.length < stored.length) report(name);
    return things as Value;
  }
  if (!isObject(first) || !isObject(stored)) return stored as Value;
  const entries = Object.entries(stored).map(([key, value]) => [
    key,
    coerceToShape(Object.hasOwn(first, key) ? first[key] : undefined, value, `${name}.${key}`, report),
  ]);
  return { ...first, ...Object.fromEntries(entries) };
}
