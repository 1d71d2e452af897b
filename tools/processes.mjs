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
  // Kill npm at once, because it would complete its install before it stops.
  const forwardSignal = (signal) => child.kill(program === 'npm' ? 'SIGKILL' : signal);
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

/** Creates the lock file. Returns false if another process has it. */
function takeLock() {
  try {
    writeFileSync(lockFile, '', { flag: 'wx' });
    return true;
  } catch (error) {
    if (error.code !== 'EEXIST') throw error;
    return false;
  }
}

async function waitForLock() {
  console.log('Waiting for another process that is installing or building …');
  let lockTime;
  let unchangedChecks = 0;
  while (!takeLock()) {
    const newLockTime = statSync(lockFile, { throwIfNoEntry: false })?.mtimeMs;
    // Count the checks instead of the time, because both processes stop while the computer sleeps.
    unchangedChecks = newLockTime === lockTime ? unchangedChecks + 1 : 0;
    lockTime = newLockTime;
    // A process that was killed leaves a file behind that no longer changes.
    if (unchangedChecks > 50) rmSync(lockFile, { force: true });
    await wait(200);
  }
}

/**
 * Does the work unless `isDone` returns true. If several processes need the same work, one does it and the others wait.
 * Installs also wait for builds, which need the packages.
 */
export async function doOnce(isDone, work) {
  if (isDone()) return;
  mkdirSync('dist', { recursive: true });
  if (!takeLock()) await waitForLock();
  const releaseLock = () => rmSync(lockFile, { force: true });
  process.once('exit', releaseLock);
  const lockTimer = setInterval(() => existsSync(lockFile) && utimesSync(lockFile, new Date(), new Date()), 1000);
  if (!isDone()) await work();
  clearInterval(lockTimer);
  process.off('exit', releaseLock);
  releaseLock();
}
