import { onTestFinished, vi } from 'vitest';
import { http } from '@platform';
import { startAnew as startApp } from '@/modules/score/scoreApp.test.setup';
import { setEventReporter } from '@/reporting';
import { createStoreChunkManager, store, type TStoreChunk } from '@/store';
import { setNotificationHost } from '@/ui/toasts/showAlertNotification';
import { requests } from '../../../service/http/requestLog';
import { control } from '../../../service/testClient';

export { setConnected, signIn } from '@/modules/score/scoreApp.test.setup';

export const reported = vi.fn();
export const toasts = vi.fn();
setEventReporter(reported);
setNotificationHost(toasts);

export async function startAnew() {
  await startApp();
  reported.mockClear();
  toasts.mockClear();
}

/** As when its screen opens. */
export function inject<Chunk extends TStoreChunk>(storeChunk: Chunk) {
  createStoreChunkManager(store).injectChunk<never>({ storeChunk, treeKey: 'screens' });
  return storeChunk;
}

export const refused = { status: 403, message: 'Not for you' };
export const lost = { drop: 'before' };
export const failNext = (path: string, fault: object = refused) => control('next', { path: `/v2${path}`, ...fault });

export const sent = (method: string, path: string) =>
  requests.filter((request) => request.method === method && request.path === `/v2${path}`);

/** Keeps the answer to the next request whose URL holds the text, until the function that it gives is called. */
export function holdNext(text: string) {
  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  const request = http.request.bind(http);
  let isTaken = false;
  const spy = vi.spyOn(http, 'request').mockImplementation((url, options) => {
    const isHeld = !isTaken && url.includes(text);
    isTaken ||= isHeld;
    return request(url, options).finally(() => isHeld && released);
  });
  onTestFinished(() => spy.mockRestore());
  return release;
}
