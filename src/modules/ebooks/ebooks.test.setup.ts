import { vi } from 'vitest';
import { getAlertNotification } from '@/legacy/notifications';
import { resetApp as resetStartedApp } from '@/modules/startedApp.test.setup';
import { createStoreChunkManager, getStoreValue, store, type TStoreChunk } from '@/store';
import { setToastHandler } from '@/ui/toasts/showAlertNotification';
import { callTestControl } from '../../../service/testClient';

export { reportEvent, setConnected, signIn } from '@/modules/startedApp.test.setup';

export const showToast = vi.fn();
setToastHandler(showToast);

/** Returns the title of the "Try again" toast, which appears when a heart, a like or a deletion has failed. */
export const getRetryTitle = () => getStoreValue(getAlertNotification)?.title || undefined;

export async function resetApp() {
  await resetStartedApp();
  showToast.mockClear();
}

/** Adds a chunk to the store, as its screen does. */
export function injectChunk<Chunk extends TStoreChunk>(storeChunk: Chunk) {
  createStoreChunkManager(store).injectChunk<never>({ storeChunk, treeKey: 'screens' });
  return storeChunk;
}

export const rejection = { status: 403, message: 'Not for you' };
export const connectionLoss = { drop: 'before' };
export const failNextRequest = (path: string, fault: object = rejection) =>
  callTestControl('next', { path: `/v2${path}`, ...fault });
