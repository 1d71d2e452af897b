/** Where score files are made, and kept for those who ask next. */

import { mkdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import type { Worker } from 'node:worker_threads';
import type { Job } from './engraver';
import { createEngraverPool } from './threads';

/** Loaded late, as the engraver is big. */
let make = async (job: Job): Promise<Uint8Array> => (await import('./engraver')).makeScoreFile(job);

const nameOf = ({ id, file }: Job) => `${id}.${file}`;

/** From now on threads do the work, so that requests don't wait for it, and what is made stays in a folder. */
export function enableEngraverThreads(startThread: () => Worker, folder: URL) {
  const makeNew = createEngraverPool(startThread);
  make = async (job) => {
    const place = new URL(nameOf(job), folder);
    const before = await readFile(place).catch(() => undefined);
    // A machine that loses its power may leave an empty one behind.
    if (before?.length) return before;
    const bytes = await makeNew(job);
    await keep(place, bytes);
    return bytes;
  };
}

/** Whole or not at all, as several services may run. A disk that is full or read-only keeps nobody from the file. */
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

/** Those asked for last, the latest at the end: the sound of all scores would fill a small machine. */
const kept = new Map<string, Promise<Uint8Array>>();
const mostKept = 40;

export function getScoreFile(job: Job): Promise<Uint8Array> {
  const name = nameOf(job);
  const making = kept.get(name) ?? make(job);
  kept.delete(name);
  kept.set(name, making);
  if (kept.size > mostKept) kept.delete(kept.keys().next().value!);
  making.catch(() => kept.delete(name));
  return making;
}
