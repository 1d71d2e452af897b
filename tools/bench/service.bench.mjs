import { createHash } from 'node:crypto';
import { mkdtempSync, rmSync } from 'node:fs';
import Database from 'libsql';
import { runService } from '../runService.mjs';
import { figure, median } from './figures.mjs';

async function time(work) {
  const began = performance.now();
  await work();
  return performance.now() - began;
}

/** Sends requests as the app does. */
function connect(address) {
  const date = new Date();
  const key = createHash('sha256').update(`bench:${date.toISOString().slice(0, 10)}:${date.getUTCHours()}`);
  const headers = { 'X-VL-CLIENT-ID': 'bench', 'X-VL-API-KEY': key.digest('hex') };
  return (method, path, form) =>
    fetch(`${address}/v2${path}`, { method, headers, body: form && new URLSearchParams(form) }).then((reply) =>
      reply.json(),
    );
}

async function signIn(send) {
  const { token } = await send('PUT', '/auth/login', { field: 'anna', password: 'practice-1' });
  return (path, form) => send('POST', `${path}?token=${token}`, form);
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

/** Fills a store with copies of what the service has made last. */
function fill({ DATA_DIR }, table, count, changes) {
  const database = new Database(`${DATA_DIR}/catalogue.db`);
  database.exec(`
    WITH RECURSIVE numbers (n) AS (SELECT 1000001 UNION ALL SELECT n + 1 FROM numbers WHERE n < 1000000 + ${count})
    INSERT INTO rows SELECT name, n, json_set(value, '$.id', n, ${changes})
    FROM (SELECT * FROM rows WHERE name = '${table}' ORDER BY rowid DESC LIMIT 1), numbers`);
  database.close();
}

/** Anna's sets, and accounts that follow ben. */
const fillWithSets = (settings) => fill(settings, 'sets', 2000, "'$.title', 'Set ' || n");
const fillWithAccounts = (settings) =>
  fill(
    settings,
    'users',
    50_000,
    "'$.trackingId', 'reader' || n, '$.name', 'reader' || n, '$.email', 'reader' || n || '@example.test'",
  );

async function makeStore(settings) {
  const service = await runService(settings);
  const send = connect(service.address);
  await (
    await signIn(send)
  )('/collection/set', { title: 'Evenings' });
  const account = { username: 'reader', email: 'reader@example.test', password: 'practice-1' };
  const { token } = await send('POST', '/auth/login', account);
  await send('POST', `/user/follower/subscribe?token=${token}`, { user_id: 2 });
  await service.stop();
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

/** A request where much goes on, against the same to a service with little to do, in turns. */
async function compare(name, path, busy, idle) {
  const times = { busy: [], idle: [] };
  for (let i = 0; i < 200; i++) {
    times.idle.push(await time(() => idle('GET', path)));
    times.busy.push(await time(() => busy('GET', path)));
  }
  const usual = median(times.idle);
  const note = `twice the ${usual.toFixed(1)} ms of an idle service`;
  return figure(name, median(times.busy), { digits: 1, limit: Number((2 * usual).toFixed(1)), note });
}

/** Each tries another account every time, as nobody may try one often. */
async function whileGuessing(send, work) {
  let isOver = false;
  let account = 1_000_001;
  const guess = async () => {
    while (!isOver) await send('PUT', '/auth/login', { field: `reader${account++}`, password: 'a guess' });
  };
  const guessers = Array.from({ length: 20 }, guess);
  const result = await work();
  isOver = true;
  await Promise.all(guessers);
  return result;
}

export default async function benchService(_browser, address) {
  // Beside the build: a folder for temporary files may lie in memory.
  const settings = { DATA_DIR: mkdtempSync('dist/data-') };
  try {
    await makeStore(settings);
    fillWithSets(settings);
    const figures = [await benchStart(settings)];
    fillWithAccounts(settings);
    const service = await runService(settings);
    try {
      const [idle, crowded] = [connect(address), connect(service.address)];
      const post = await signIn(crowded);
      figures.push(
        await compare('A page of comments with 50,000 accounts', '/score/comment?score_id=1001', crowded, idle),
        await whileGuessing(crowded, () =>
          compare('/common/hello while 20 clients try passwords', '/common/hello', crowded, idle),
        ),
        await benchWrites(await signIn(idle), post),
      );
      const email = `a@${'.'.repeat(60_000)}@`;
      figures.push(figure('An e-mail address of 60 kB', await time(() => post('/auth/login', { email }))));
    } finally {
      await service.stop();
    }
    return figures;
  } finally {
    rmSync(settings.DATA_DIR, { recursive: true });
  }
}
