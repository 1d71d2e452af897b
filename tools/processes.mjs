// Runs other programs, and lets only one process at a time install or build something.

import { spawn } from 'node:child_process';
import { once } from 'node:events';
import {
  appendFileSync,
  existsSync,
  mkdirSync,
  readFileSync,
  rmSync,
  statSync,
  utimesSync,
  writeFileSync,
} from 'node:fs';
import { setTimeout as wait } from 'node:timers/promises';

const signals = ['SIGINT', 'SIGTERM', 'SIGHUP'];

/** Runs a program and shows its output. If it fails or is stopped, this process exits, too. */
export async function run(program, parameters, cwd) {
  // On Windows, npm only runs in a shell. Other programs don't, because a shell splits their parameters at spaces.
  const shell = program === 'npm' && process.platform === 'win32';
  const child = spawn(program, parameters, { cwd, stdio: 'inherit', shell });
  if (hasLock) appendFileSync(lockFile, ` ${child.pid}`);
  // Pass signals on to the program. Kill an install or a build at once: both start from scratch next time anyway, and
  // npm's cleanup is slow.
  const forwardSignal = (signal) => child.kill(hasLock ? 'SIGKILL' : signal);
  for (const signal of signals) process.on(signal, forwardSignal);
  const [code, exitSignal] = await once(child, 'exit');
  for (const signal of signals) process.off(signal, forwardSignal);
  if (code === 0) return;
  if (!exitSignal && !child.killed) console.error(`\nFailed: ${[program, ...parameters].join(' ')}`);
  process.exit(code ?? 1);
}

/** File that lists the processes at work while one of them installs or builds something. */
const lockFile = 'dist/lock';

/** Whether this process installs or builds something. */
let hasLock = false;

function isRunning(id) {
  try {
    return process.kill(id, 0);
  } catch (error) {
    return error.code === 'EPERM';
  }
}

/** Age in ms from which a lock file is ignored. A running process updates its file every few seconds. */
const maxLockAge = 60_000;

/**
 * Returns true if another process in the lock file is still running. Also checks the file's age, because the id of a
 * killed process can be reused or belong to a zombie. In a restarted container, this process itself often has that id.
 * Another process can delete the file at any moment.
 */
function isLocked() {
  try {
    if (Date.now() - statSync(lockFile).mtimeMs > maxLockAge) return false;
    const processIds = readFileSync(lockFile, 'utf8').split(' ').filter(Boolean).map(Number);
    return processIds.some((id) => id !== process.pid && isRunning(id));
  } catch {
    return false;
  }
}

/**
 * Does the work unless `isDone` returns true. If several processes need the same work, one does it and the others wait.
 * Installs also wait for builds, which need the packages.
 */
export async function doOnce(isDone, work) {
  mkdirSync('dist', { recursive: true });
  for (;;) {
    if (isLocked()) console.log('Waiting for another process that is installing or building …');
    while (isLocked()) await wait(200);
    const isWorkDone = isDone();
    if (isLocked()) continue;
    if (isWorkDone) return;
    writeFileSync(lockFile, String(process.pid));
    // Another process may have written the file at the same moment. The last one to write it does the work.
    await wait(200);
    if (readFileSync(lockFile, 'utf8') === String(process.pid)) break;
  }
  hasLock = true;
  const lockTimer = setInterval(() => existsSync(lockFile) && utimesSync(lockFile, new Date(), new Date()), 5000);
  await work();
  clearInterval(lockTimer);
  hasLock = false;
  rmSync(lockFile, { force: true });
}
