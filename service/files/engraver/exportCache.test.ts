/*
 * Tests the creation and caching of exports with fake threads, so that no real worker starts. A
 * fake thread does nothing with its job except register itself in a shared map, under a name such
 * as `1.pdf`. `finishExport` then takes it out of the map and emits the event that a real thread
 * would send. This way, each test decides when and in which order exports finish. Only the test of
 * the MP3's length runs the real engraver.
 */
import { EventEmitter } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Worker } from 'node:worker_threads';
import { expect, onTestFinished, test, vi } from 'vitest';
import { allSeedScores } from '../../seed/scores';
import { type Job, createExport } from './engraver';
import { createEngraverPool } from './threads';

/** Threads with an unfinished job, by the name of the export that they create. */
const pendingThreads = new Map<string, EventEmitter>();

class Thread extends EventEmitter {
  postMessage = ({ id, format }: Job) => void pendingThreads.set(`${id}.${format}`, this);
}
const startThread = () => new Thread() as unknown as Worker;

async function finishExport(name: string, eventName = 'message', result: unknown = Buffer.from(name)) {
  // Waits, because a job may reach its thread late, for example after the cache has looked for a
  // file on the disk.
  const thread = await vi.waitUntil(() => pendingThreads.get(name));
  pendingThreads.delete(name);
  thread.emit(eventName, result);
}

test('up to three MP3s are created at the same time, and a PDF doesn’t wait for them', async () => {
  const exportScore = createEngraverPool(startThread, 3);
  const mp3Exports = [1, 2, 3, 4, 5].map((id) => exportScore({ id, format: 'mp3' }));
  void exportScore({ id: 6, format: 'pdf' });
  // The pool posts jobs synchronously while it has free threads, so this needs no waiting. Exports
  // 4 and 5 are still in the queue.
  expect([...pendingThreads.keys()]).toEqual(['1.mp3', '2.mp3', '3.mp3', '6.pdf']);
  // The order matters: when 2 finishes, its thread takes 5, the newest waiting job, and then 4. If
  // 4 came first, waiting for `5.mp3` would time out.
  for (const name of ['6.pdf', '2.mp3', '5.mp3', '1.mp3', '4.mp3', '3.mp3']) await finishExport(name);
  expect((await Promise.all(mp3Exports)).map(String)).toEqual(['1.mp3', '2.mp3', '3.mp3', '4.mp3', '5.mp3']);
});

test('an MP3 is at least as long as its score', async () => {
  const { id, music } = allSeedScores.find((score) => score.id === 2023)!;
  const { length } = await createExport({ id, format: 'mp3' });
  const bytesPerSecond = 20_000;
  expect(length / bytesPerSecond).toBeGreaterThan(music.duration);
});

test('if a thread crashes, only its current export fails, and a new thread creates the next one', async () => {
  const exportScore = createEngraverPool(startThread);
  const [failedExport, nextExport] = [exportScore({ id: 1, format: 'pdf' }), exportScore({ id: 2, format: 'pdf' })];
  // Not awaited, so that the next line already listens for the rejection when the error is
  // emitted.
  void finishExport('1.pdf', 'error', new Error('Out of memory'));
  await expect(failedExport).rejects.toThrow('Out of memory');
  await finishExport('2.pdf');
  expect(String(await nextExport)).toBe('2.pdf');
});

test('exports that were created before a restart are read from the disk', async () => {
  const rootFolder = mkdtempSync(join(tmpdir(), 'made-'));
  onTestFinished(() => rmSync(rootFolder, { recursive: true }));
  const exportAfterStart = async () => {
    // Gives the next import an empty cache in memory, as after a restart.
    vi.resetModules();
    const { getExport, enableEngraverThreads } = await import('./exportCache');
    enableEngraverThreads(startThread, pathToFileURL(`${rootFolder}/made/`));
    return getExport({ id: 1, format: 'pdf' });
  };
  const firstExport = exportAfterStart();
  await finishExport('1.pdf');
  // The export resolves after it has been stored, so the file exists from here on.
  await firstExport;
  // No thread is finished this time, so this would time out if the export didn't come from the
  // disk.
  expect(String(await exportAfterStart())).toBe('1.pdf');
});
