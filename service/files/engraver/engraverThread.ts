/** Runs the engraver in a worker thread. Any error ends the thread, since it may have corrupted Verovio's memory. */

import { parentPort } from 'node:worker_threads';
import { type Job, createExport } from './engraver';

parentPort!.on('message', (job: Job) => void createExport(job).then((bytes) => parentPort!.postMessage(bytes)));
