/** Bytes as lower-case hexadecimal text. */
export const toHex = (bytes: ArrayBuffer) =>
  Array.from(new Uint8Array(bytes), (byte) => byte.toString(16).padStart(2, '0')).join('');

/** Not by `randomUUID`, which an insecure page lacks: the app must come far enough to say what it needs. */
export const randomId = () => toHex(crypto.getRandomValues(new Uint8Array(16)).buffer);

export const createUUID = () => randomId().replace(/(.{8})(.{4}).(.{3}).(.{3})/, '$1-$2-4$3-a$4-');
