// Worker thread that ends its process once the shell that started the process is gone.

import { workerData as shellPid } from 'node:worker_threads';

const interval = setInterval(() => {
  if (process.ppid === shellPid) return;
  clearInterval(interval);
  process.kill(process.pid, 'SIGTERM');
}, 200);
