import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { mkdtempSync, rmSync } from 'node:fs';
import Database from 'libsql';
import { runService } from '../runService.mjs';
import { createBenchmarkResult, median } from './benchHelpers.mjs';

async function time(work) {
  const began = performance.now();
  await work();
  return performance.now() - began;
}

/** Returns a function that sends API requests with a valid key. */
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
  return (method, path, fields) => {
    const isPost = method === 'POST';
    const query = new URLSearchParams({ token, ...(!isPost && fields) });
    return send(method, `${path}?${query}`, isPost ? fields : undefined);
  };
}

/** Adds 50,000 users who follow ben, and 100,000 comments, half of them on the same score. */
function fill({ DATA_DIR }) {
  const database = new Database(`${DATA_DIR}/catalogue.db`);
  database.exec(`
    BEGIN;
    CREATE TEMP TABLE numbers AS
    WITH RECURSIVE counted (n) AS (SELECT 1000001 UNION ALL SELECT n + 1 FROM counted WHERE n < 1100000) SELECT n FROM counted;
    INSERT INTO users (id, trackingId, name, nameKey, email, emailKey, firstName, lastName, password, dateCreated)
    SELECT n, 'reader' || n, 'reader' || n, 'reader' || n, 'reader' || n || '@example.test', 'reader' || n || '@example.test',
      '', '', (SELECT password FROM users WHERE id = 1), 1700000000
    FROM numbers LIMIT 50000;
    INSERT INTO follows SELECT id, 2, 1700000000 FROM users WHERE id > 1000000;
    INSERT INTO comments (id, score, author, body, dateCreated, place)
    SELECT n, CASE n % 2 WHEN 0 THEN 1001 ELSE 2001 + n % 300 END, 1000001 + n % 50000,
      'Bar ' || n || ' is the hardest. Practise it slowly, with a metronome, and then forget the metronome.', 1700000000, n
    FROM numbers;
    COMMIT`);
  database.close();
}

/** Alternates between both services, so that the machine's load affects them equally. Returns both median times. */
async function inTurns(count, [usual, busy], work) {
  const times = [[], []];
  for (let i = 0; i < count; i++) {
    times[0].push(await work(usual, i));
    times[1].push(await work(busy, i));
  }
  return times.map(median);
}

/** Creates a measurement whose limit is `factor` times the value of a fresh service. */
function besideUsual(name, [usual, value], factor, options) {
  const { unit = 'ms', digits = 0 } = options ?? {};
  const note = `${factor} times the ${usual.toFixed(digits)} ${unit} of a fresh service`;
  return createBenchmarkResult(name, value, { unit, digits, limit: Number((factor * usual).toFixed(digits)), note });
}

const start = (settings) => async () => {
  let service;
  const taken = await time(async () => (service = await runService(settings)));
  await service.stop();
  return taken;
};

const memoryOf = ({ pid }) => Number(execFileSync('ps', ['-o', 'rss=', '-p', pid]).toString()) / 1024;

/** Runs `work` while 20 clients guess passwords, each time for another account, since each account has a limit. */
async function whileGuessing(send, work) {
  let isOver = false;
  let account = 1_000_001;
  const guess = async () => {
    while (!isOver) await send('PUT', '/auth/login', { field: `reader${account++}@example.test`, password: 'a guess' });
  };
  const guessers = Array.from({ length: 20 }, guess);
  const result = await work();
  isOver = true;
  await Promise.all(guessers);
  return result;
}

const withComments = 'with 100,000 comments';

async function benchRequests(services, address) {
  const sends = services.map((service) => connect(service.address));
  const [fresh, full] = await Promise.all(sends.map(signIn));
  const get = (path) => inTurns(200, sends, (send) => time(() => send('GET', path)));
  const say = (send, i) => send('POST', '/score/comment', { score_id: 1001, body: `Bar ${i} is the hardest.` });

  const figures = [
    besideUsual(`Loading a page of comments ${withComments}`, await get('/score/comment?score_id=1001'), 2, {
      digits: 1,
    }),
    besideUsual(
      `Deleting a comment ${withComments}`,
      await inTurns(100, [fresh, full], async (send, i) => {
        const { id } = await say(send, i);
        return time(() => send('DELETE', '/score/comment', { comment_id: id }));
      }),
      2,
      { digits: 1 },
    ),
    besideUsual(`Memory of the service ${withComments}`, services.map(memoryOf), 1.5, { unit: 'MB' }),
    besideUsual(
      '/common/hello while 20 clients guess passwords',
      await whileGuessing(sends[1], () => get('/common/hello')),
      2,
      { digits: 1 },
    ),
  ];

  const inMemory = await signIn(connect(address));
  const [memory, disk] = await inTurns(100, [inMemory, fresh], (send, i) =>
    time(() => send('POST', '/rating/score', { id: 1001, rating: 1 + (i % 5) })),
  );
  const note = `${disk.toFixed(1)} ms vs. ${memory.toFixed(1)} ms`;
  figures.push(createBenchmarkResult('Extra time of writing to disk', disk - memory, { digits: 1, limit: 10, note }));
  const email = `a@${'.'.repeat(60_000)}@`;
  figures.push(
    createBenchmarkResult(
      'Sign-up with a 60 kB email address',
      await time(() => full('POST', '/auth/login', { email })),
    ),
  );
  return figures;
}

export default async function benchService(_browser, address) {
  // Use a folder next to the build, because the system's temporary folder may be in memory.
  const folders = [mkdtempSync('dist/data-'), mkdtempSync('dist/data-')];
  const settings = folders.map((DATA_DIR) => ({ DATA_DIR }));
  const services = [];
  try {
    for (const each of settings) await start(each)();
    fill(settings[1]);
    const starts = await inTurns(5, settings.map(start), (run) => run());
    for (const each of settings) services.push(await runService(each));
    return [
      besideUsual(`Start of the service ${withComments}`, starts, 2),
      ...(await benchRequests(services, address)),
    ];
  } finally {
    for (const service of services) await service.stop();
    for (const folder of folders) rmSync(folder, { recursive: true });
  }
}
