import type { Worker } from 'node:worker_threads';
import type { Job } from './engraver';

type RunJob = (job: Job) => Promise<Uint8Array>;
type QueuedJob = { job: Job; resolve: (bytes: Uint8Array) => void; reject: (error: Error) => void };

/** Runs one job at a time in a thread, which starts with the first job. Replaces the thread after an error. */
function createThreadRunner(startThread: () => Worker): RunJob {
  const waitingJobs: QueuedJob[] = [];
  let currentJob: QueuedJob | undefined;
  let worker: Worker | undefined;

  function createWorker(): Worker {
    const newWorker = startThread();
    newWorker.unref();
    newWorker.on('message', (bytes: Uint8Array) => {
      currentJob?.resolve(bytes);
      startNextJob();
    });
    newWorker.on('error', (error) => {
      worker = undefined;
      currentJob?.reject(error);
      startNextJob();
    });
    return newWorker;
  }

  /** Starts the newest job, so that a user who requests all scores at once doesn't delay other users. */
  function startNextJob() {
    currentJob = waitingJobs.pop();
    if (!currentJob) return;
    worker ??= createWorker();
    worker.postMessage(currentJob.job);
  }

  return (job) =>
    new Promise((resolve, reject) => {
      waitingJobs.push({ job, resolve, reject });
      if (!currentJob) startNextJob();
    });
}

/** Gives each job to the thread with the fewest jobs. */
function distributeJobs(runners: RunJob[]): RunJob {
  const jobCounts = runners.map(() => 0);
  return (job) => {
    const leastBusyIndex = jobCounts.indexOf(Math.min(...jobCounts));
    jobCounts[leastBusyIndex]!++;
    return runners[leastBusyIndex]!(job).finally(() => jobCounts[leastBusyIndex]!--);
  };
}

/** Maximum number of MP3s that are created at the same time. Each one holds a whole piece in memory. */
const MAX_MP3_THREADS = 3;

/**
 * Creates a function that exports scores in threads. A PDF takes a second, but an MP3 several seconds per minute of
 * music. So MP3s have their own threads, and other exports never wait for them.
 */
export function createEngraverPool(startThread: () => Worker): RunJob {
  const runQuickJob = createThreadRunner(startThread);
  const runSoundJob = distributeJobs(Array.from({ length: MAX_MP3_THREADS }, () => createThreadRunner(startThread)));
  return (job) => (job.format === 'mp3' ? runSoundJob : runQuickJob)(job);
}
