// Runs other programs, and lets only one process at a time install or build something.

import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, rmSync, statSync, utimesSync, writeFileSync } from 'node:fs';
import { setTimeout as wait } from 'node:timers/promises';

const signals = ['SIGINT', 'SIGTERM', 'SIGHUP'];

/** Runs a program and shows its output. If it fails or is stopped, this process exits, too. */
export async function run(program, parameters) {
  // On Windows, npm only runs in a shell. Other programs don't, because a shell splits their parameters at spaces.
  const needsShell = program === 'npm' && process.platform === 'win32';
  const child = needsShell
    ? spawn(['npm', ...parameters].join(' '), { stdio: 'inherit', shell: true })
    : spawn(program, parameters, { stdio: 'inherit' });
  // Pass signals on to the program. Kill an install or a build at once: both start from scratch next time anyway, and
  // npm's cleanup is slow.
  const forwardSignal = (signal) => child.kill(hasLock ? 'SIGKILL' : signal);
  for (const signal of signals) process.on(signal, forwardSignal);
  const [code, exitSignal] = await once(child, 'exit');
  for (const signal of signals) process.off(signal, forwardSignal);
  if (code === 0) return;
  if (!exitSignal && !child.killed) console.error(`\nFailed: ${[program, ...parameters].join(' ')}`);
  if (exitSignal === 'SIGKILL' && !child.killed)
    console.error('\nThe system has stopped this step, probably because the memory is full.');
  process.exit(code ?? 1);
}

/** File that exists while a process installs or builds something. That process updates its time every second. */
const lockFile = 'dist/lock';
/** Interval in ms at which a waiting process checks the lock file. */
const checkInterval = 200;
/** Number of checks after which a lock file that no longer changes is deleted, because its process was killed. */
const maxUnchangedChecks = 50;

/** Whether this process installs or builds something. */
let hasLock = false;

async function takeLock() {
  mkdirSync('dist', { recursive: true });
  let lockTime;
  let unchangedChecks = 0;
  for (;;) {
    try {
      writeFileSync(lockFile, '', { flag: 'wx' });
      break;
    } catch (error) {
      if (error.code !== 'EEXIST') throw error;
    }
    const newLockTime = statSync(lockFile, { throwIfNoEntry: false })?.mtimeMs;
    if (!lockTime) console.log('Waiting for another process that is installing or building …');
    // Count the checks instead of the time, because both processes stop while the computer sleeps.
    unchangedChecks = newLockTime === lockTime ? unchangedChecks + 1 : 0;
    if (unchangedChecks > maxUnchangedChecks) rmSync(lockFile, { force: true });
    lockTime = newLockTime;
    await wait(checkInterval);
  }
  hasLock = true;
  process.once('exit', releaseLock);
}

function releaseLock() {
  process.off('exit', releaseLock);
  hasLock = false;
  rmSync(lockFile, { force: true });
}

/**
 * Does the work unless `isDone` returns true. If several processes need the same work, one does it and the others wait.
 * Installs also wait for builds, which need the packages.
 */
export async function doOnce(isDone, work) {
  if (isDone()) return;
  await takeLock();
  const lockTimer = setInterval(() => existsSync(lockFile) && utimesSync(lockFile, new Date(), new Date()), 1000);
  if (!isDone()) await work();
  clearInterval(lockTimer);
  releaseLock();
}
