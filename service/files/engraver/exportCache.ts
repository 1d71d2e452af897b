/** Exports scores when they are requested, and caches the results. */

import { mkdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import type { Worker } from 'node:worker_threads';
import type { Job } from './engraver';
import { createEngraverPool } from './threads';

/** Creates an export. The engraver is large, so it's only loaded when it's needed. */
let make = async (job: Job): Promise<Uint8Array> => (await import('./engraver')).createExport(job);

const nameOf = ({ id, format }: Job) => `${id}.${format}`;

/** From now on, creates exports in threads, so that other requests don't have to wait, and stores them in `folder`. */
export function enableEngraverThreads(startThread: () => Worker, folder: URL) {
  const makeNew = createEngraverPool(startThread);
  make = async (job) => {
    const place = new URL(nameOf(job), folder);
    const before = await readFile(place).catch(() => undefined);
    // A power failure can leave an empty file.
    if (before?.length) return before;
    const bytes = await makeNew(job);
    await keep(place, bytes);
    return bytes;
  };
}

/** Stores a complete file or none, since another process may read it. Ignores errors such as a full disk. */
async function keep(place: URL, bytes: Uint8Array) {
  const draft = new URL(`${place.href}.${process.pid}`);
  try {
    await mkdir(new URL('.', place), { recursive: true });
    await writeFile(draft, bytes);
    await rename(draft, place);
  } catch {
    await rm(draft, { force: true }).catch(() => {});
  }
}

/** The exports that were requested last, newest at the end. Their number is limited, since MP3s could fill the memory. */
const kept = new Map<string, Promise<Uint8Array>>();
const mostKept = 40;

export function getExport(job: Job): Promise<Uint8Array> {
  const name = nameOf(job);
  const making = kept.get(name) ?? make(job);
  kept.delete(name);
  kept.set(name, making);
  if (kept.size > mostKept) kept.delete(kept.keys().next().value!);
  making.catch(() => kept.delete(name));
  return making;
}
