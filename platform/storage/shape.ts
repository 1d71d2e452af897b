const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
const isSimple = (value: unknown) => typeof value !== 'object';
const getKind = (value: unknown) => (Array.isArray(value) ? 'list' : isObject(value) ? 'object' : 'simple');

/**
 * A stored value in the shape of the first one. Another version, another tab or a fault may have left something else:
 * what doesn't fit gives way to what stood there first, alone, and `report` hears its name.
 *
 * Texts, numbers and flags may stand for each other, and for a null. JSON turns `undefined` into null: among texts such a
 * gap keeps its place, among objects it is a fault.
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
