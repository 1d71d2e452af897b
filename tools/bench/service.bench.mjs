import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { mkdtempSync, rmSync } from 'node:fs';
import Database from 'libsql';
import { runService } from '../runService.mjs';
import { createBenchmarkResult, median } from './benchHelpers.mjs';

async function measureTime(work) {
  const startTime = performance.now();
  await work();
  return performance.now() - startTime;
}

/** Returns a function that sends API requests with a valid key. */
function createClient(address) {
  const date = new Date();
  const hash = createHash('sha256').update(`bench:${date.toISOString().slice(0, 10)}:${date.getUTCHours()}`);
  const headers = { 'X-VL-CLIENT-ID': 'bench', 'X-VL-API-KEY': hash.digest('hex') };
  return (method, path, form) =>
    fetch(`${address}/v2${path}`, { method, headers, body: form && new URLSearchParams(form) }).then((response) =>
      response.json(),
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
function fillDatabase({ DATA_DIR }) {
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
async function measureAlternately(count, [first, second], work) {
  const times = [[], []];
  for (let i = 0; i < count; i++) {
    times[0].push(await work(first, i));
    times[1].push(await work(second, i));
  }
  return times.map(median);
}

/** Creates a measurement whose limit is `factor` times the value of a fresh service. */
function createComparison(name, [baseline, value], factor, options) {
  const { unit = 'ms', digits = 0 } = options ?? {};
  const note = `${factor} times the ${baseline.toFixed(digits)} ${unit} of a fresh service`;
  return createBenchmarkResult(name, value, { unit, digits, limit: Number((factor * baseline).toFixed(digits)), note });
}

const measureStart = (settings) => async () => {
  let service;
  const duration = await measureTime(async () => (service = await runService(settings)));
  await service.stop();
  return duration;
};

const getMemory = ({ pid }) => Number(execFileSync('ps', ['-o', 'rss=', '-p', pid]).toString()) / 1024;

/** Runs `work` while 20 clients guess passwords, each time for another account, since each account has a limit. */
async function whileGuessing(send, work) {
  let isWorkDone = false;
  let accountNumber = 1_000_001;
  const guessPasswords = async () => {
    while (!isWorkDone)
      await send('PUT', '/auth/login', { field: `reader${accountNumber++}@example.test`, password: 'a guess' });
  };
  const guessPromises = Array.from({ length: 20 }, guessPasswords);
  const result = await work();
  isWorkDone = true;
  await Promise.all(guessPromises);
  return result;
}

const withComments = 'with 100,000 comments';

async function benchRequests(services, address) {
  const clients = services.map((service) => createClient(service.address));
  const [freshClient, fullClient] = await Promise.all(clients.map(signIn));
  const measureGetRequest = (path) => measureAlternately(200, clients, (send) => measureTime(() => send('GET', path)));
  const addComment = (send, i) => send('POST', '/score/comment', { score_id: 1001, body: `Bar ${i} is the hardest.` });

  const results = [
    createComparison(
      `Loading a page of comments ${withComments}`,
      await measureGetRequest('/score/comment?score_id=1001'),
      2,
      {
        digits: 1,
      },
    ),
    createComparison(
      `Deleting a comment ${withComments}`,
      await measureAlternately(100, [freshClient, fullClient], async (send, i) => {
        const { id } = await addComment(send, i);
        return measureTime(() => send('DELETE', '/score/comment', { comment_id: id }));
      }),
      2,
      { digits: 1 },
    ),
    createComparison(`Memory of the service ${withComments}`, services.map(getMemory), 1.5, { unit: 'MB' }),
    createComparison(
      '/common/hello while 20 clients guess passwords',
      await whileGuessing(clients[1], () => measureGetRequest('/common/hello')),
      2,
      { digits: 1 },
    ),
  ];

  const memoryClient = await signIn(createClient(address));
  const [memoryTime, diskTime] = await measureAlternately(100, [memoryClient, freshClient], (send, i) =>
    measureTime(() => send('POST', '/rating/score', { id: 1001, rating: 1 + (i % 5) })),
  );
  const note = `${diskTime.toFixed(1)} ms vs. ${memoryTime.toFixed(1)} ms`;
  results.push(
    createBenchmarkResult('Extra time of writing to disk', diskTime - memoryTime, { digits: 1, limit: 10, note }),
  );
  const email = `a@${'.'.repeat(60_000)}@`;
  results.push(
    createBenchmarkResult(
      'Sign-up with a 60 kB email address',
      await measureTime(() => fullClient('POST', '/auth/login', { email })),
    ),
  );
  return results;
}

export default async function benchService(_browser, address) {
  // Use a folder next to the build, because the system's temporary folder may be in memory.
  const folders = [mkdtempSync('dist/data-'), mkdtempSync('dist/data-')];
  const configs = folders.map((DATA_DIR) => ({ DATA_DIR }));
  const services = [];
  try {
    for (const config of configs) await measureStart(config)();
    fillDatabase(configs[1]);
    const durations = await measureAlternately(5, configs.map(measureStart), (run) => run());
    for (const config of configs) services.push(await runService(config));
    return [
      createComparison(`Start of the service ${withComments}`, durations, 2),
      ...(await benchRequests(services, address)),
    ];
  } finally {
    for (const service of services) await service.stop();
    for (const folder of folders) rmSync(folder, { recursive: true });
  }
}
