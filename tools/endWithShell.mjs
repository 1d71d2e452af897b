// Worker thread that ends its process once the shell that started the process is gone.

import { workerData as shell } from 'node:worker_threads';

const watching = setInterval(() => {
  if (process.ppid === shell) return;
  clearInterval(watching);
  process.kill(process.pid, 'SIGTERM');
}, 200);
