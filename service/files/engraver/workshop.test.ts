/*
 * Tests the making of score files with a fake thread that answers inside `postMessage`, before the
 * call returns. Each start loads the module again, so nothing that it kept in memory is left,
 * while the folder stays the same.
 */
import { EventEmitter } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Worker } from 'node:worker_threads';
import { afterAll, expect, test, vi } from 'vitest';
import type { Job } from './engraver';

const root = mkdtempSync(join(tmpdir(), 'made-'));
afterAll(() => rmSync(root, { recursive: true }));

/**
 * Gives every made file a different text, so equal texts show that a file wasn't made twice.
 */
let made = 0;

/** Makes the notes of a score at once, breaks down over score 13, and never comes to an end with sound. */
class Thread extends EventEmitter {
  /**
   * Never reset: after one MP3, this thread leaves all later jobs without an answer, except for
   * score 13. Notes can then only come from another thread.
   */
  isBusy = false;
  unref() {}
  postMessage({ n, job }: { n: number; job: Job }) {
    this.isBusy ||= job.file === 'mp3';
    if (job.id === 13) this.emit('error', new Error('Out of memory'));
    else if (!this.isBusy) this.emit('message', { n, bytes: Buffer.from(`file ${++made}`) });
  }
}

/** As after a start of the service. */
async function start() {
  vi.resetModules();
  const { scoreFile, workIn } = await import('./workshop');
  workIn(() => new Thread() as unknown as Worker, pathToFileURL(`${root}/made/`));
  return async (id: number, file: Job['file'] = 'vlpz') => Buffer.from(await scoreFile({ id, file })).toString();
}

test('notes come while sound is being made, and are made once for all starts', async () => {
  const make = await start();
  void make(1, 'mp3');
  const notes = await make(1);
  expect(await (await start())(1)).toBe(notes);
});

test('a thread that breaks down fails one file, and the next has a new one', async () => {
  const make = await start();
  await expect(make(13)).rejects.toThrow('Out of memory');
  expect(await make(4)).toMatch(/^file/);
});
