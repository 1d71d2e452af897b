/** Runs the engraver in a worker thread. */

import { parentPort } from 'node:worker_threads';
import { type Job, createExport } from './engraver';
import type { JobResult } from './threads';

const sendResult = (message: JobResult) => parentPort!.postMessage(message);

parentPort!.on('message', (job: Job) => {
  createExport(job).then(
    (bytes) => sendResult({ bytes }),
    (error: unknown) => sendResult({ error: String(error) }),
  );
});
