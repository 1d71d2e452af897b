import { createHash } from 'node:crypto';
import { mkdtempSync, rmSync } from 'node:fs';
import { runService } from '../runService.mjs';
import { figure, median } from './figures.mjs';

async function time(work) {
  const began = performance.now();
  await work();
  return performance.now() - began;
}

/** Sends forms as anna does. */
async function connect(address) {
  const date = new Date();
  const key = createHash('sha256').update(`bench:${date.toISOString().slice(0, 10)}:${date.getUTCHours()}`);
  const headers = { 'X-VL-CLIENT-ID': 'bench', 'X-VL-API-KEY': key.digest('hex') };
  const send = (method, path, fields) =>
    fetch(`${address}/v2${path}`, { method, headers, body: new URLSearchParams(fields) }).then((reply) => reply.json());
  const { token } = await send('PUT', '/auth/login', { field: 'anna', password: 'practice-1' });
  return (path, fields) => send('POST', `${path}?token=${token}`, fields);
}

/** The same comments to both services, in turns, so that both meet the same machine. */
async function benchWrites(inMemory, onDisk) {
  const times = { inMemory: [], onDisk: [] };
  for (let i = 0; i < 200; i++) {
    const comment = { score_id: 1001, body: `Bar ${i} is the hardest.` };
    times.inMemory.push(await time(() => inMemory('/score/comment', comment)));
    times.onDisk.push(await time(() => onDisk('/score/comment', comment)));
  }
  const [memory, disk] = [median(times.inMemory), median(times.onDisk)];
  const note = `${disk.toFixed(1)} ms against ${memory.toFixed(1)} ms`;
  return figure('A write, more than in memory', disk - memory, { digits: 1, limit: 10, note });
}

async function benchStart(settings) {
  const times = [];
  for (let i = 0; i < 5; i++) {
    let service;
    times.push(await time(async () => (service = await runService(settings))));
    await service.stop();
  }
  return figure('Start of the service with 2,000 sets stored', median(times), { limit: 1000 });
}

export default async function benchService(_browser, address) {
  // Beside the build: a folder for temporary files may lie in memory.
  const settings = { DATA_DIR: mkdtempSync('dist/data-') };
  try {
    const service = await runService(settings);
    const figures = [];
    try {
      const post = await connect(service.address);
      figures.push(await benchWrites(await connect(address), post));
      const email = `a@${'.'.repeat(60_000)}@`;
      figures.push(figure('An e-mail address of 60 kB', await time(() => post('/auth/login', { email }))));
      for (let i = 0; i < 2000; i++) await post('/collection/set', { title: `Set ${i}` });
    } finally {
      await service.stop();
    }
    return [...figures, await benchStart(settings)];
  } finally {
    rmSync(settings.DATA_DIR, { recursive: true });
  }
}
