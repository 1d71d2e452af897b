import { createRecordedInterface } from '../deviceHooks';
import { createRandomId, toHex } from '../ids';
import { getOrCreateDeviceValue } from '../storage/storage';

const getClientId = () => getOrCreateDeviceValue('clientId', createRandomId);

/**
 * Latest input and its hash, which is reused for the same input. If each request waited for a hash of its own, requests
 * could be sent in the wrong order.
 */
let cache: { input: string; hash: Promise<string> } | undefined;

/** Provides the device's client id, and the hashes that serve as request keys. Despite its name, it uses SHA-256. */
export const NativeMD5 = createRecordedInterface('NativeMD5', {
  getClientId: async () => getClientId(),
  async getHash(text: string) {
    const input = `${getClientId()}:${text}`;
    if (cache?.input !== input)
      cache = { input, hash: crypto.subtle.digest('SHA-256', new TextEncoder().encode(input)).then(toHex) };
    return cache.hash;
  },
});
