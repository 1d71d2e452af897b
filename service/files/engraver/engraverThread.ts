/** The engraver in a thread of its own. What it has made stays beside the build, for other starts of the same build. */

import { mkdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { parentPort, threadId } from 'node:worker_threads';
import { type Job, make } from './engraver';
import type { Answer } from './workshop';

const folder = new URL('./made/', import.meta.url);

async function makeOnce(job: Job): Promise<Uint8Array> {
  const place = new URL(`${job.id}.${job.file}`, folder);
  const before = await readFile(place).catch(() => undefined);
  // A machine that loses its power may leave an empty one behind.
  if (before?.length) return before;
  const bytes = await make(job);
  await keep(place, bytes);
  return bytes;
}

/** Whole or not at all, as several services may run. A disk that is full or read-only keeps nobody from the file. */
async function keep(place: URL, bytes: Uint8Array) {
  const draft = new URL(`${place.href}.${process.pid}-${threadId}`);
  try {
    await mkdir(folder, { recursive: true });
    await writeFile(draft, bytes);
    await rename(draft, place);
  } catch {
    await rm(draft, { force: true }).catch(() => {});
  }
}

const answer = (message: Answer) => parentPort!.postMessage(message);

parentPort!.on('message', ({ n, job }: { n: number; job: Job }) => {
  makeOnce(job).then(
    (bytes) => answer({ n, bytes }),
    (error: unknown) => answer({ n, error: String(error) }),
  );
});
