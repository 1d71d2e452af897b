/*
 * Turns logged events and requests into plain text, writes it to a file in the caches directory
 * and opens the share sheet for it. The share-all thunks read their list from the debug store when
 * they're dispatched, while the others describe the entry they're given. All of them end in the
 * same save-and-share step, which resolves even if it fails.
 */
import { directiryPaths, fileSystem, Share } from '@/core';
import { getStoreValue, type Thunk } from '@/store';
import { type DebugEventEntry, type DebugRequestEntry, debugStoreChunk } from './debugStoreChunk';

const separator = '='.repeat(32);

const describeEvent = ({ time, title, data }: DebugEventEntry) =>
  `Time - ${time}\n\nTitle - ${title}\n\nData - ${JSON.stringify(data)}`;

/**
 * The text ends with a blank line, with or without a body, so a separator can follow directly. An
 * event's text has no such ending, so its callers add one.
 */
const describeRequest = ({ time, url, method, headers, params, body }: DebugRequestEntry) =>
  `Time - ${time}\n\nUrl - ${url}\n\nMethod - ${method}\n\nHeaders - ${headers}\n\nParams - ${params}\n\n` +
  (body ? `Body - ${body}\n\n` : '');

/** Saves a text as a file, and opens the share sheet for it. */
async function shareFile(fileName: string, title: string, text: string) {
  try {
    const path = `${directiryPaths.cachesDirectory}/${fileName}`;
    // The sheet gets only the path, so the file must be complete before it opens.
    await fileSystem.writeFile(path, text, 'utf8');
    await Share.open({ url: `file://${path}`, type: 'application/txt', title, saveToFiles: true });
  } catch {
    // The user has probably closed the sheet, which needs no message.
  }
}

/** Returns "score-info.txt" for "https://host/v2/score/info". */
const getRequestFileName = (url: string) => `${url.slice(url.indexOf('v2') + 3).replaceAll('/', '-')}.txt`;

export const debugThunks = {
  shareAllEvents: (): Thunk<Promise<void>> => () => {
    const entries = getStoreValue(debugStoreChunk.props.getAnalytics);
    return shareFile(
      'events.txt',
      'Events',
      entries.map((entry) => `${describeEvent(entry)}\n\n${separator}\n\n`).join(''),
    );
  },

  shareAllRequest: (): Thunk<Promise<void>> => () => {
    const entries = getStoreValue(debugStoreChunk.props.getApi);
    return shareFile(
      'requests.txt',
      'Events',
      entries.map((entry) => `${describeRequest(entry)}${separator}\n\n`).join(''),
    );
  },

  // Colons are removed from the file name: "a:b" becomes "ab.txt".
  shareEvent: (entry: DebugEventEntry) => (): Promise<void> =>
    shareFile(`${entry.title.replaceAll(':', '')}.txt`, entry.title, describeEvent(entry)),

  shareRequest: (entry: DebugRequestEntry) => (): Promise<void> =>
    shareFile(getRequestFileName(entry.url), entry.url, `${describeRequest(entry)}\n`),
};
