import { vi } from 'vitest';
import { getAlertNotification } from '@/legacy/notifications';
import { startAnew as startApp } from '@/modules/startedApp.test.setup';
import { createStoreChunkManager, getStoreValue, store, type TStoreChunk } from '@/store';
import { setToastHandler } from '@/ui/toasts/showAlertNotification';
import { callTestControl } from '../../../service/testClient';

export { reported, setConnected, signIn } from '@/modules/startedApp.test.setup';

export const toasts = vi.fn();
setToastHandler(toasts);

/** Returns the title of the "Try again" toast, which appears when a heart, a like or a deletion has failed. */
export const getOffer = () => getStoreValue(getAlertNotification)?.title || undefined;

export async function startAnew() {
  await startApp();
  toasts.mockClear();
}

/** Adds a chunk to the store, as its screen does. */
export function inject<Chunk extends TStoreChunk>(storeChunk: Chunk) {
  createStoreChunkManager(store).injectChunk<never>({ storeChunk, treeKey: 'screens' });
  return storeChunk;
}

export const refused = { status: 403, message: 'Not for you' };
export const lost = { drop: 'before' };
export const failNext = (path: string, fault: object = refused) =>
  callTestControl('next', { path: `/v2${path}`, ...fault });
