/** The engraver in a thread of its own. What it has made stays beside the build, for other starts of the same build. */

import { mkdir, readFile, rename, writeFile } from 'node:fs/promises';
import { parentPort, threadId } from 'node:worker_threads';
import { type Job, make } from './engraver';
import type { Answer } from './workshop';

const folder = new URL('./made/', import.meta.url);

async function makeOnce(job: Job): Promise<Uint8Array> {
  const place = new URL(`${job.id}.${job.file}`, folder);
  const before = await readFile(place).catch(() => undefined);
  if (before) return before;
  const bytes = await make(job);
  const draft = new URL(`${job.id}.${job.file}.${process.pid}-${threadId}`, folder);
  await mkdir(folder, { recursive: true });
  await writeFile(draft, bytes);
  await rename(draft, place); // whole or not at all, as several services may run
  return bytes;
}

const answer = (message: Answer) => parentPort!.postMessage(message);

parentPort!.on('message', ({ n, job }: { n: number; job: Job }) => {
  makeOnce(job).then(
    (bytes) => answer({ n, bytes }),
    (error: unknown) => answer({ n, error: String(error) }),
  );
});
