/** Converts bytes to lowercase hexadecimal text. */
export const toHex = (bytes: ArrayBuffer) =>
  Array.from(new Uint8Array(bytes), (byte) => byte.toString(16).padStart(2, '0')).join('');

/** Doesn't use `randomUUID`, because insecure pages lack it. The app must at least start there to show an error. */
export const createRandomId = () => toHex(crypto.getRandomValues(new Uint8Array(16)).buffer);

export const createUUID = () => createRandomId().replace(/(.{8})(.{4}).(.{3}).(.{3})/, '$1-$2-4$3-a$4-');
