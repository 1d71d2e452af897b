/** Runs the engraver in a worker thread. */

import { parentPort } from 'node:worker_threads';
import { type Job, createExport } from './engraver';
import type { Answer } from './threads';

const answer = (message: Answer) => parentPort!.postMessage(message);

parentPort!.on('message', (job: Job) => {
  createExport(job).then(
    (bytes) => answer({ bytes }),
    (error: unknown) => answer({ error: String(error) }),
  );
});
