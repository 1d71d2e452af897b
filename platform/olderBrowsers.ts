/** Adds array methods that older browsers lack. Many musicians use the same tablet for ten years. */

const { sort, reverse, splice } = Array.prototype;

function replace(this: unknown[], index: number, value: unknown) {
  this[index < 0 ? this.length + index : index] = value;
}

const mutatingMethods = { toSorted: sort, toReversed: reverse, toSpliced: splice, with: replace };
for (const [name, method] of Object.entries(mutatingMethods)) {
  if (name in Array.prototype) continue;
  const copyingMethod = function (this: unknown[], ...args: unknown[]) {
    const copy = [...this];
    Reflect.apply(method, copy, args);
    return copy;
  };
  Object.defineProperty(Array.prototype, name, { value: copyingMethod, writable: true, configurable: true });
}
