import { once } from 'node:events';
import { availableParallelism } from 'node:os';
import type { Worker } from 'node:worker_threads';
import type { Job } from './engraver';

type RunJob = (job: Job) => Promise<Uint8Array>;

/** Creates a function that runs jobs in threads. Each thread has one job at a time, and starts with the first one. */
function createPool(startThread: () => Worker, maxThreads: number): RunJob {
  /** Threads without a job. Those that haven't started yet are undefined. */
  const freeThreads = Array<Worker | undefined>(maxThreads).fill(undefined);
  const waitingJobs: ((thread: Worker | undefined) => void)[] = [];

  return async (job) => {
    let thread = freeThreads.length
      ? freeThreads.pop()
      : await new Promise<Worker | undefined>((resolve) => waitingJobs.push(resolve));
    try {
      thread ??= startThread();
      thread.postMessage(job);
      const [bytes] = (await once(thread, 'message')) as [Uint8Array];
      return bytes;
    } catch (error) {
      thread = undefined; // An error ends the thread, so the next job starts a new one.
      throw error;
    } finally {
      // Continue with the newest job, so that a user who requests all scores at once doesn't delay other users.
      const startNextJob = waitingJobs.pop();
      if (startNextJob) startNextJob(thread);
      else freeThreads.push(thread);
    }
  };
}

/**
 * Creates a function that exports scores in threads. A PDF takes a second, but an MP3 several seconds per minute of
 * music. So MP3s have their own threads, and other exports never wait for them. Each of these threads takes 150 MB of
 * memory or more, so a small server only has one or two.
 */
export function createEngraverPool(
  startThread: () => Worker,
  maxMp3Threads = Math.min(3, availableParallelism()),
): RunJob {
  const runQuickJob = createPool(startThread, 1);
  const runMp3Job = createPool(startThread, maxMp3Threads);
  return (job) => (job.format === 'mp3' ? runMp3Job : runQuickJob)(job);
}
