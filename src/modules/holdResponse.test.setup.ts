import { vi } from 'vitest';
import { callTestControl } from '../../service/testClient';

/**
 * Holds back the response, or failure, of the next request whose URL contains `urlPart`. `arrived` resolves once the
 * service has responded. `release` passes the response on to the app, and resolves once the app has read it.
 */
export function holdResponse(urlPart: string) {
  const originalFetch = fetch;
  let unblock = () => {};
  const released = new Promise<void>((resolve) => (unblock = resolve));
  let hasMatched = false;
  const arrived = new Promise<Response | undefined>((resolve) => {
    vi.stubGlobal('fetch', async (url: string, options?: RequestInit) => {
      if (hasMatched || !url.includes(urlPart)) return originalFetch(url, options);
      hasMatched = true;
      const pendingResponse = originalFetch(url, options);
      resolve(await pendingResponse.catch(() => undefined));
      await released;
      return pendingResponse;
    });
  });

  async function release() {
    unblock();
    const response = await arrived;
    await vi.waitUntil(() => !response?.body || response.bodyUsed);
    await callTestControl('next');
  }
  return { arrived, release };
}
