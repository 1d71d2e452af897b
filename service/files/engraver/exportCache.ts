/** Exports scores when they are requested, and caches the results. */

import { mkdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import type { Worker } from 'node:worker_threads';
import type { Job } from './engraver';
import { createEngraverPool } from './threads';

/** Creates an export. The engraver is large, so it's only loaded when it's needed. */
let exportScore = async (job: Job): Promise<Uint8Array> => (await import('./engraver')).createExport(job);

const getFileName = ({ id, format }: Job) => `${id}.${format}`;

/** From now on, creates exports in threads, so that other requests don't have to wait, and stores them in `folder`. */
export function enableEngraverThreads(startThread: () => Worker, folder: URL) {
  const exportInThread = createEngraverPool(startThread);
  exportScore = async (job) => {
    const fileUrl = new URL(getFileName(job), folder);
    const cachedBytes = await readFile(fileUrl).catch(() => undefined);
    // A power failure can leave an empty file.
    if (cachedBytes?.length) return cachedBytes;
    const bytes = await exportInThread(job);
    await storeFile(fileUrl, bytes);
    return bytes;
  };
}

/** Stores a complete file or none, since another process may read it. Ignores errors such as a full disk. */
async function storeFile(fileUrl: URL, bytes: Uint8Array) {
  const temporaryUrl = new URL(`${fileUrl.href}.${process.pid}`);
  try {
    await mkdir(new URL('.', fileUrl), { recursive: true });
    await writeFile(temporaryUrl, bytes);
    await rename(temporaryUrl, fileUrl);
  } catch {
    await rm(temporaryUrl, { force: true }).catch(() => {});
  }
}

/** The last requested exports, newest at the end. Their number is limited, since MP3s could fill the memory. */
const cachedExports = new Map<string, Promise<Uint8Array>>();
const maxCachedExports = 40;

export function getExport(job: Job): Promise<Uint8Array> {
  const name = getFileName(job);
  const exportPromise = cachedExports.get(name) ?? exportScore(job);
  cachedExports.delete(name);
  cachedExports.set(name, exportPromise);
  if (cachedExports.size > maxCachedExports) cachedExports.delete(cachedExports.keys().next().value!);
  exportPromise.catch(() => cachedExports.delete(name));
  return exportPromise;
}
