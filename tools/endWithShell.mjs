// Ends the process of this thread once the shell that has started it is gone.

import { workerData as shell } from 'node:worker_threads';

const watching = setInterval(() => {
  if (process.ppid === shell) return;
  clearInterval(watching);
  process.kill(process.pid, 'SIGTERM');
}, 200);
