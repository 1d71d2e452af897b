import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';

const algorithm = 'aes-256-gcm';
const [ivLength, tagLength] = [12, 16];

/** Encrypts a text with a secret of 32 bytes. */
export function encryptText(text: string, secret: Buffer): string {
  const iv = randomBytes(ivLength);
  const cipher = createCipheriv(algorithm, secret, iv);
  const ciphertext = Buffer.concat([cipher.update(text), cipher.final()]);
  return Buffer.concat([iv, cipher.getAuthTag(), ciphertext]).toString('base64');
}

/** Returns undefined if the text was encrypted with another secret. */
export function decryptText(encryptedText: string, secret: Buffer): string | undefined {
  const bytes = Buffer.from(encryptedText, 'base64');
  const [iv, tag] = [bytes.subarray(0, ivLength), bytes.subarray(ivLength, ivLength + tagLength)];
  const decipher = createDecipheriv(algorithm, secret, iv, { authTagLength: tagLength }).setAuthTag(tag);
  const plaintext = decipher.update(bytes.subarray(ivLength + tagLength));
  try {
    return Buffer.concat([plaintext, decipher.final()]).toString();
  } catch {
    return undefined;
  }
}
