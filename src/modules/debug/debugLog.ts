import type { RequestRecord } from '@/api';
import { store } from '@/store';
import { debugStoreChunk } from './debugStoreChunk';

const { addAnalytics, addApi } = debugStoreChunk.actions;

/** A push may start the app without its chunks: then nobody looks. */
function isEnabled() {
  const modules = store.getState()['modules'] as { debug?: { isEnabled: boolean } } | undefined;
  return !!modules?.debug?.isEnabled;
}

export function addEventToDebugStore(title: string, data: Record<string, unknown>) {
  if (isEnabled()) store.dispatch(addAnalytics({ title, data: { ...data } }));
}

/** What the request layers write to; they mask credentials before. */
export const requestLogger = {
  debugEnabled: isEnabled,
  debug: (record: RequestRecord) => void store.dispatch(addApi(record)),
};
