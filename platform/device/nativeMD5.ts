import { createRecordedInterface } from '../deviceHooks';
import { createRandomId, toHex } from '../ids';
import { getOrCreateDeviceValue } from '../storage/storage';

const clientId = () => getOrCreateDeviceValue('clientId', createRandomId);

/**
 * Latest input and its hash, which is reused for the same input. If each request waited for a hash of its own, requests
 * could be sent in the wrong order.
 */
let last: { input: string; hash: Promise<string> } | undefined;

/** Provides the device's client id, and the hashes that serve as request keys. Despite its name, it uses SHA-256. */
export const NativeMD5 = createRecordedInterface('NativeMD5', {
  getClientId: async () => clientId(),
  async getHash(text: string) {
    const input = `${clientId()}:${text}`;
    if (last?.input !== input)
      last = { input, hash: crypto.subtle.digest('SHA-256', new TextEncoder().encode(input)).then(toHex) };
    return last.hash;
  },
});
