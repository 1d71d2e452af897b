/** Where score files are made, and kept for those who ask next. */

import type { Worker } from 'node:worker_threads';
import type { Job } from './engraver';

/** Loaded late, as the engraver is big. */
const makeHere = async (job: Job): Promise<Uint8Array> => (await import('./engraver')).make(job);
let make = makeHere;

export type Answer = { n: number; bytes?: Uint8Array; error?: string };

/** Has a thread do the work from now on, so that requests don't wait for it. */
export function workIn(thread: Worker) {
  const waiting = new Map<number, { resolve: (bytes: Uint8Array) => void; reject: (error: Error) => void }>();
  let last = 0;
  thread.unref();
  thread.on('message', ({ n, bytes, error }: Answer) => {
    const { resolve, reject } = waiting.get(n)!;
    waiting.delete(n);
    if (bytes) resolve(bytes);
    else reject(new Error(error));
  });
  thread.on('error', (error) => {
    console.error('The engraver has stopped; the service does its work.', error);
    for (const { reject } of waiting.values()) reject(error);
    make = makeHere;
  });
  make = (job) =>
    new Promise((resolve, reject) => {
      const n = ++last;
      waiting.set(n, { resolve, reject });
      thread.postMessage({ n, job });
    });
}

/** Those asked for last, the latest at the end: the sound of all scores would fill a small machine. */
const kept = new Map<string, Promise<Uint8Array>>();
const mostKept = 40;

export function scoreFile(job: Job): Promise<Uint8Array> {
  const name = `${job.id}.${job.file}`;
  const making = kept.get(name) ?? make(job);
  kept.delete(name);
  kept.set(name, making);
  if (kept.size > mostKept) kept.delete(kept.keys().next().value!);
  making.catch(() => kept.delete(name));
  return making;
}
