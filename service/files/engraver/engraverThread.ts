/** The engraver in a thread of its own. */

import { parentPort } from 'node:worker_threads';
import { type Job, make } from './engraver';
import type { Answer } from './threads';

const answer = (message: Answer) => parentPort!.postMessage(message);

parentPort!.on('message', ({ n, job }: { n: number; job: Job }) => {
  make(job).then(
    (bytes) => answer({ n, bytes }),
    (error: unknown) => answer({ n, error: String(error) }),
  );
});
