import type { Worker } from 'node:worker_threads';
import type { Job, ScoreFile } from './engraver';

export type Answer = { bytes: Uint8Array } | { error: string };
type Make = (job: Job) => Promise<Uint8Array>;
type Order = { job: Job; resolve: (bytes: Uint8Array) => void; reject: (error: Error) => void };

/** Has one thread do a job at a time. It starts when it's needed, also after it has broken down. */
function makeInThread(start: () => Worker, { isNeededSoon = false } = {}): Make {
  const waiting: Order[] = [];
  let current: Order | undefined;
  let thread = isNeededSoon ? open() : undefined;

  function open(): Worker {
    const opened = start();
    opened.unref();
    opened.on('message', (answer: Answer) => {
      if ('bytes' in answer) current?.resolve(answer.bytes);
      else current?.reject(new Error(answer.error));
      goOn();
    });
    opened.on('error', (error) => {
      thread = undefined;
      current?.reject(error);
      goOn();
    });
    return opened;
  }

  /** The latest order comes first: whoever asks for all scores at once holds up nobody else. */
  function goOn() {
    current = waiting.pop();
    if (!current) return;
    thread ??= open();
    thread.postMessage(current.job);
  }

  return (job) =>
    new Promise((resolve, reject) => {
      waiting.push({ job, resolve, reject });
      if (!current) goOn();
    });
}

/** Whoever has least to do gets the next job. */
function shareOut(makers: Make[]): Make {
  const jobs = makers.map(() => 0);
  return (job) => {
    const free = jobs.indexOf(Math.min(...jobs));
    jobs[free]!++;
    return makers[free]!(job).finally(() => jobs[free]!--);
  };
}

/** Each takes the memory of a whole piece. */
const MOST_SOUNDS = 3;

/**
 * The notes of a score take a moment, its pages a second, its sound seconds for every minute. None waits for a
 * slower kind, nor one sound for another.
 */
export function createEngraverPool(start: () => Worker): Make {
  const notes = makeInThread(start, { isNeededSoon: true });
  const pages = makeInThread(start);
  const sound = shareOut(Array.from({ length: MOST_SOUNDS }, () => makeInThread(start)));
  const makers: Record<ScoreFile, Make> = { vlpz: notes, pdf: pages, mid: pages, sheet: pages, mp3: sound };
  return (job) => makers[job.file](job);
}
