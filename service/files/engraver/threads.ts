import type { Worker } from 'node:worker_threads';
import type { Job } from './engraver';

export type Answer = { bytes: Uint8Array } | { error: string };
type Make = (job: Job) => Promise<Uint8Array>;
type Order = { job: Job; resolve: (bytes: Uint8Array) => void; reject: (error: Error) => void };

/** Runs one job at a time in a thread, which starts with the first job. Replaces the thread if it crashes. */
function makeInThread(start: () => Worker): Make {
  const waiting: Order[] = [];
  let current: Order | undefined;
  let thread: Worker | undefined;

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

  /** Starts the newest job, so that a user who requests all scores at once doesn't delay other users. */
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

/** Gives each job to the thread with the fewest jobs. */
function shareOut(makers: Make[]): Make {
  const jobs = makers.map(() => 0);
  return (job) => {
    const free = jobs.indexOf(Math.min(...jobs));
    jobs[free]!++;
    return makers[free]!(job).finally(() => jobs[free]!--);
  };
}

/** Maximum number of MP3s that are created at the same time. Each one holds a whole piece in memory. */
const MOST_SOUNDS = 3;

/**
 * Creates a function that exports scores in threads. A PDF takes a second, but an MP3 several seconds per minute of
 * music. So MP3s have their own threads, and other exports never wait for them.
 */
export function createEngraverPool(start: () => Worker): Make {
  const pages = makeInThread(start);
  const sound = shareOut(Array.from({ length: MOST_SOUNDS }, () => makeInThread(start)));
  return (job) => (job.format === 'mp3' ? sound : pages)(job);
}
