import type { RequestRecord } from '@/api';
import { store } from '@/store';
import { debugStoreChunk } from './debugStoreChunk';

const { addAnalytics, addApi } = debugStoreChunk.actions;

/** Returns whether the debug log is on. It's off if a push notification has started the app in the background. */
function isEnabled() {
  const modules = store.getState()['modules'] as { debug?: { isEnabled: boolean } } | undefined;
  return !!modules?.debug?.isEnabled;
}

export function addEventToDebugStore(title: string, data: Record<string, unknown>) {
  if (isEnabled()) store.dispatch(addAnalytics({ title, data: { ...data } }));
}

/** Adds requests to the debug log. Their credentials are already masked. */
export const requestLogger = {
  debugEnabled: isEnabled,
  debug: (record: RequestRecord) => void store.dispatch(addApi(record)),
};
