import { vi } from 'vitest';
import { callTestControl } from '../../service/testClient';

/**
 * Holds back the response, or failure, of the next request whose URL contains `part`. `arrived` resolves once the
 * service has responded. `release` passes the response on to the app, and resolves once the app has read it.
 */
export function holdAnswer(part: string) {
  const send = fetch;
  let letGo = () => {};
  const released = new Promise<void>((resolve) => (letGo = resolve));
  let isTaken = false;
  const arrived = new Promise<Response | undefined>((resolve) => {
    vi.stubGlobal('fetch', async (url: string, options?: RequestInit) => {
      if (isTaken || !url.includes(part)) return send(url, options);
      isTaken = true;
      const answer = send(url, options);
      resolve(await answer.catch(() => undefined));
      await released;
      return answer;
    });
  });

  async function release() {
    letGo();
    const response = await arrived;
    await vi.waitUntil(() => !response?.body || response.bodyUsed);
    await callTestControl('next');
  }
  return { arrived, release };
}
