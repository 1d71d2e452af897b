import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';

const algorithm = 'aes-256-gcm';
const [startLength, tagLength] = [12, 16];

/** Encrypts a text with a secret of 32 bytes. */
export function encryptText(text: string, secret: Buffer): string {
  const start = randomBytes(startLength);
  const cipher = createCipheriv(algorithm, secret, start);
  const content = Buffer.concat([cipher.update(text), cipher.final()]);
  return Buffer.concat([start, cipher.getAuthTag(), content]).toString('base64');
}

/** Returns undefined if the text was encrypted with another secret. */
export function decryptText(sealed: string, secret: Buffer): string | undefined {
  const bytes = Buffer.from(sealed, 'base64');
  const [start, tag] = [bytes.subarray(0, startLength), bytes.subarray(startLength, startLength + tagLength)];
  const decipher = createDecipheriv(algorithm, secret, start, { authTagLength: tagLength }).setAuthTag(tag);
  const content = decipher.update(bytes.subarray(startLength + tagLength));
  try {
    return Buffer.concat([content, decipher.final()]).toString();
  } catch {
    return undefined;
  }
}
