import { recordedInterface } from '../deviceHooks';
import { randomId, toHex } from '../ids';
import { getOrCreateDeviceValue } from '../storage/storage';

const clientId = () => getOrCreateDeviceValue('clientId', randomId);

/** Hashing takes its time on another thread. Requests that share one answer leave in the order in which they were made. */
let last: { input: string; hash: Promise<string> } | undefined;

/** Signs requests, so that the service knows the device that sends them. */
export const NativeMD5 = recordedInterface('NativeMD5', {
  getClientId: async () => clientId(),
  async getHash(text: string) {
    const input = `${clientId()}:${text}`;
    if (last?.input !== input)
      last = { input, hash: crypto.subtle.digest('SHA-256', new TextEncoder().encode(input)).then(toHex) };
    return last.hash;
  },
});
