import type { Worker } from 'node:worker_threads';
import type { Job, ScoreFile } from './engraver';

export type Answer = { n: number; bytes?: Uint8Array; error?: string };
type Make = (job: Job) => Promise<Uint8Array>;

/** Has one thread do the jobs in turn. It starts when it's needed, also after it has broken down. */
function makeInThread(start: () => Worker, { isNeededSoon = false } = {}): Make {
  const waiting = new Map<number, { resolve: (bytes: Uint8Array) => void; reject: (error: Error) => void }>();
  let thread = isNeededSoon ? open() : undefined;
  let last = 0;

  function open(): Worker {
    const opened = start();
    opened.unref();
    opened.on('message', ({ n, bytes, error }: Answer) => {
      const { resolve, reject } = waiting.get(n)!;
      waiting.delete(n);
      if (bytes) resolve(bytes);
      else reject(new Error(error));
    });
    opened.on('error', (error) => {
      thread = undefined;
      for (const { reject } of waiting.values()) reject(error);
      waiting.clear();
    });
    return opened;
  }

  return (job) =>
    new Promise((resolve, reject) => {
      const n = ++last;
      waiting.set(n, { resolve, reject });
      thread ??= open();
      thread.postMessage({ n, job });
    });
}

/** The notes of a score take a moment, its pages a second, its sound ten: none waits for a slower kind. */
export function makeInThreads(start: () => Worker): Make {
  const notes = makeInThread(start, { isNeededSoon: true });
  const pages = makeInThread(start);
  const sound = makeInThread(start);
  const makers: Record<ScoreFile, Make> = { vlpz: notes, pdf: pages, mid: pages, sheet: pages, mp3: sound };
  return (job) => makers[job.file](job);
}
