import { recordedInterface } from '../deviceHooks';
import { randomId, toHex } from '../hex';
import { keptByDevice } from '../storage/storage';

const clientId = () => keptByDevice('clientId', randomId);

/** Signs requests, so that the service knows the device that sends them. */
export const NativeMD5 = recordedInterface('NativeMD5', {
  getClientId: async () => clientId(),
  async getHash(text: string) {
    const bytes = new TextEncoder().encode(`${clientId()}:${text}`);
    return toHex(await crypto.subtle.digest('SHA-256', bytes));
  },
});
