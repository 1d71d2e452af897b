const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
const isSimple = (value: unknown) => typeof value !== 'object';
const getKind = (value: unknown) => (Array.isArray(value) ? 'list' : isObject(value) ? 'object' : 'simple');

/**
 * Returns a stored value in the shape of `fallback`. Parts that don't fit, for example from another version of the app,
 * are replaced by those of `fallback`, and `report` is called with their names.
 *
 * Strings, numbers and booleans count as the same shape, and also fit if `fallback` is null. Null entries are removed
 * from lists of objects, and reported. Other lists keep them, because JSON stores `undefined` as null.
 */
export function coerceToShape<Value>(
  fallback: Value,
  storedValue: unknown,
  name: string,
  report: (name: string) => void,
): Value {
  if (fallback === undefined) return storedValue as Value;
  if (getKind(storedValue) !== getKind(fallback) || (storedValue === null && fallback !== null)) {
    report(name);
    return fallback;
  }
  if (Array.isArray(storedValue)) {
    const validItems = storedValue.some(isSimple) ? storedValue : storedValue.filter((entry) => entry !== null);
    if (validItems.length < storedValue.length) report(name);
    return validItems as Value;
  }
  if (!isObject(fallback) || !isObject(storedValue)) return storedValue as Value;
  const entries = Object.entries(storedValue).map(([key, value]) => [
    key,
    coerceToShape(Object.hasOwn(fallback, key) ? fallback[key] : undefined, value, `${name}.${key}`, report),
  ]);
  return { ...fallback, ...Object.fromEntries(entries) };
}
