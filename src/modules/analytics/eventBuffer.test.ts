/*
 * Tests the event buffer against a test service that is controlled through `callTestControl` and
 * returns the records it has received. `startApp` loads fresh modules over a simulated
 * `localStorage`, so calling it again acts as a restart that keeps only the stored data. Tests
 * usually call `initRTLogging`, add events, call `sendEvents` and compare the titles that arrived.
 * The storage map and the service are shared state, which is reset before each test.
 */
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { callTestControl } from '../../../service/testClient';

/** The device's storage, which survives a restart of the app. */
let deviceStorage: Map<string, string>;

/**
 * Taken before any test stubs the global, so that each stub wraps the real function and not an
 * earlier stub.
 */
const realSetInterval = setInterval;

/** Loads the event buffer again, as after a restart of the app. */
async function startApp() {
  // Imports after this line create new module instances. Earlier sessions keep their own state in
  // memory and can still run.
  vi.resetModules();
  vi.stubGlobal('localStorage', {
    // The functions read the `deviceStorage` variable on each call, so a test can switch the
    // storage by assigning another map.
    getItem: (key: string) => deviceStorage.get(key) ?? null,
    setItem: (key: string, text: string) => void deviceStorage.set(key, text),
    removeItem: (key: string) => void deviceStorage.delete(key),
  });
  (await import('@/modules/app.test.setup')).prepareApp();
  const buffer = await import('./eventBuffer');
  const add = (...events: string[]) =>
    events.forEach((event) => buffer.addEvent(event, { type: 'kv_view', event, device_id: 'd' }));
  return { ...buffer, add };
}

const getRecords = async (): Promise<Record<string, unknown>[]> =>
  (await callTestControl('events')).body.events.map(({ record }: { record: Record<string, unknown> }) => record);
const getTitles = async () => (await getRecords()).map(({ event }) => event);
/**
 * Batches arrive asynchronously, so the count is polled until it matches.
 */
const expectCount = (count: number) => vi.waitFor(async () => expect(await getTitles()).toHaveLength(count));
const createTitles = (count: number, from = 0) => Array.from({ length: count }, (_, index) => `event ${from + index}`);

// The first import is slow. Here, it doesn't count toward the timeout of a test.
beforeAll(() => import('@/modules/app.test.setup'));

beforeEach(async () => {
  deviceStorage = new Map();
  // Some tests leave a faked `Date` behind.
  vi.useRealTimers();
  await callTestControl('reset', {});
  // Records the ids of the intervals that the app starts, so that the cleanup can clear them.
  const startTimer = vi.fn(realSetInterval);
  vi.stubGlobal('setInterval', startTimer);
  // Stop this test's app. On a busy machine, it would otherwise send its remaining events during a later test.
  return () => startTimer.mock.results.forEach(({ value }) => clearInterval(value));
});

test.each([
  ['the service responds with 500', { status: 500 }],
  ['the connection is lost', { drop: 'before' }],
])('if %s, events are sent again in the same order, and arrive only once', async (_, fault) => {
  const { add, sendEvents } = await startApp();
  // The fault is set up before the send that it should hit. That send must deliver nothing.
  await callTestControl('next', { path: '/v2/analytics/rt', ...fault });
  add('a', 'b');
  await sendEvents();
  expect(await getTitles()).toEqual([]);

  add('c');
  await sendEvents();
  // The titles are read only after both sends, so it doesn't matter whether a, b and c arrive in
  // one batch or in two.
  await sendEvents();
  expect(await getTitles()).toEqual(['a', 'b', 'c']);
});

test('after a restart, the remaining events are sent, and no event is sent twice', async () => {
  const firstSession = await startApp();
  await firstSession.initRTLogging();
  firstSession.add(...createTitles(25));
  await expectCount(20);
  // The restarted apps load this key, so the test goes on only when it holds just the 5 unsent
  // events of the 25.
  await vi.waitFor(() => expect(JSON.parse(deviceStorage.get('async/@rtEvents')!)).toHaveLength(5));

  // Both apps start before the loop body first runs, but the second calls `initRTLogging` only
  // after the first has sent its events. Events that were left in the storage would then arrive
  // twice.
  for (const session of [await startApp(), await startApp()]) {
    await session.initRTLogging();
    await session.sendEvents();
  }
  expect(await getTitles()).toEqual(createTitles(25));
});

test('after a restart, rejected events are sent again, but not those that were being sent when the page closed', async () => {
  deviceStorage.set('async/@rtEvents', JSON.stringify([{ event: 'stored', type: 'kv_view' }]));
  const firstSession = await startApp();
  await firstSession.initRTLogging();
  await callTestControl('next', { path: '/v2/analytics/rt', status: 500 });
  await firstSession.sendEvents();

  const secondSession = await startApp();
  await secondSession.initRTLogging();
  const request = secondSession.sendEvents();
  // Copied before the request settles, this is the storage as a page that closes now would leave
  // it. The event must already be gone from it, or the third session could send it again.
  const storageOnClosing = new Map(deviceStorage);
  await request;
  deviceStorage = storageOnClosing;

  const thirdSession = await startApp();
  await thirdSession.initRTLogging();
  await thirdSession.sendEvents();
  expect(await getTitles()).toEqual(['stored']);
});

test('events that were sent are not sent again after a restart, even if the storage was full', async () => {
  deviceStorage.set('async/@rtEvents', JSON.stringify([{ event: 'stored', type: 'kv_view' }]));
  const firstSession = await startApp();
  await firstSession.initRTLogging();
  // Imported after `startApp`, so that the spy lands on the module instance that the first session
  // uses. The next `startApp` loads a new one.
  const { webStorage } = await import('@platform/storage/webStorage');
  vi.spyOn(webStorage, 'setItem').mockImplementation(() => {
    throw new Error('No room');
  });
  await firstSession.sendEvents();
  const secondSession = await startApp();
  await secondSession.initRTLogging();
  await secondSession.sendEvents();
  expect(await getTitles()).toEqual(['stored']);
});

test('sending an event before the stored ones are loaded does not delete the stored ones', async () => {
  const storedEvents = JSON.stringify([{ event: 'stored', type: 'kv_view' }]);
  deviceStorage.set('async/@rtEvents', storedEvents);
  const { add, sendEvents, initRTLogging } = await startApp();
  add('early');
  await sendEvents();
  // The stored queue has not been loaded yet, so saving the queue in memory here would overwrite
  // it.
  expect(deviceStorage.get('async/@rtEvents')).toBe(storedEvents);

  add('later');
  await initRTLogging();
  await sendEvents();
  // 'later' was added before the stored events were loaded, but they still go ahead of it.
  expect(await getTitles()).toEqual(['early', 'stored', 'later']);
});

// Even an empty stored queue counts as one of the current version. The migration is marked as done
// in both cases.
test.each([
  ['are sent', null, ['old', 'older']],
  ['are ignored if the current version has stored a queue', '[]', []],
])('event queues of earlier app versions %s', async (_, currentQueue, expected) => {
  deviceStorage.set('async/@rtCourseEvents', '[{"event":"old"}]').set('async/@rtViewEvents', '[{"event":"older"}]');
  if (currentQueue) deviceStorage.set('async/@rtEvents', currentQueue);
  const { initRTLogging, sendEvents } = await startApp();
  await initRTLogging();
  await sendEvents();
  expect(await getTitles()).toEqual(expected);
  expect(deviceStorage.get('async/@rtEventsMigrated')).toBe('1');
});

test('only the newest 1000 unsent events are kept', async () => {
  const { add, initRTLogging, sendEvents } = await startApp();
  // The high limit keeps the 1005 events from triggering a batch while they are added.
  await callTestControl('settings', { rt_analytics: { buffer_size: 2000 } });
  await initRTLogging();
  add(...createTitles(1005));
  await callTestControl('settings', { rt_analytics: { buffer_size: 250 } });
  await initRTLogging();
  // Four batches of 250 cover the 1000 events that are kept, event 5 to event 1004. The fifth
  // shows that nothing else is left.
  for (let batch = 0; batch < 5; batch++) await sendEvents();
  expect(await getTitles()).toEqual(createTitles(1000, 5));
});

// With 250 events in transit, 750 remain and 'newest' makes 751. If the batch fails, its 250
// events return, which makes 1001, so event 0 is dropped to keep the limit of 1000.
test.each([
  ['no event is lost', {}, createTitles(1000)],
  ['only the oldest one is lost if the batch fails', { path: '/v2/analytics/rt', status: 500 }, createTitles(999, 1)],
])('if an event is added to a full queue while a batch is being sent, %s', async (_, fault, expectedTitles) => {
  const { add, initRTLogging, sendEvents } = await startApp();
  await callTestControl('settings', { rt_analytics: { buffer_size: 2000 } });
  await initRTLogging();
  add(...createTitles(1000));
  await callTestControl('settings', { rt_analytics: { buffer_size: 250 } });
  await initRTLogging();
  if ('path' in fault) await callTestControl('next', fault);

  const batchRequest = sendEvents();
  // Added before the request is awaited, while the batch is still on its way.
  add('newest');
  await batchRequest;
  for (let batch = 0; batch < 4; batch++) await sendEvents();
  expect(await getTitles()).toEqual([...expectedTitles, 'newest']);
});

test.each([
  { trigger: 'twenty events', events: Array(20).fill(['kv_view', 'Page View']), batchSize: 20 },
  { trigger: 'three monetization events', events: Array(3).fill(['kv_monetization', 'Tour End']), batchSize: 3 },
  { trigger: 'one delivered push notification', events: [['kv_push_event', 'Push Delivered']], batchSize: 1 },
  { trigger: 'one user session event', events: [['kv_user_session', 'UTM Update']], batchSize: 1 },
  { trigger: 'one event that triggers a flush', events: [['kv_view', 'App: end']], batchSize: 1 },
])('a batch is sent after $trigger, but not earlier', async ({ events, batchSize }) => {
  const { addEvent } = await startApp();
  for (const [index, [type, event]] of events.entries()) {
    // Runs before each event is added, so a batch sent after two of three monetization events
    // would show up at index 2.
    expect(await getTitles()).toHaveLength(0);
    addEvent(event, { type, event, index });
  }
  await expectCount(batchSize);
});

// The interval counts from the last accepted event with the same title. 'Course View' at 6 s is
// ignored, as it follows the one at 3 s too soon, but the one at 7 s is exactly four seconds after
// it and is kept.
test('a course event that is repeated within four seconds is ignored', async () => {
  const { addEvent, sendEvents } = await startApp();
  // Only `Date` is faked, so requests and timers still run normally.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-05T10:00:00Z') });
  for (const [second, event] of [
    [0, 'Course Like'],
    [3, 'Course Like'],
    [3, 'Course View'],
    [6, 'Course View'],
    [7, 'Course View'],
  ] as const) {
    vi.setSystemTime(new Date(`2026-03-05T10:00:0${second}Z`));
    addEvent(event, { type: 'kv_courses', event, second });
  }
  await sendEvents();
  expect((await getRecords()).map(({ event, second }) => [event, second])).toEqual([
    ['Course Like', 0],
    ['Course View', 3],
    ['Course View', 7],
  ]);
});

test('records contain the time of the device, the time of the service, and device data', async () => {
  // The 600 ms make the rounding visible: `date` drops the fraction, while the time with the 5 s
  // shift comes out as 6 s later, not 5.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-05T10:00:00.600Z') });
  await callTestControl('settings', { clock_shift_s: 5 });
  const { add, initRTLogging, sendEvents } = await startApp();
  await initRTLogging();
  add('a');
  await sendEvents();
  const now = Math.floor(Date.now() / 1000);
  expect(await getRecords()).toEqual([
    expect.objectContaining({
      date: now,
      datetime: now + 6,
      datetime_client: now + 6,
      uniq_id: 'd',
      source: 'VL_ANDROID',
      country: 'US',
      connection: 'wifi',
    }),
  ]);
});

test('every 40 seconds, score views and waiting events are sent', async () => {
  const updateRecentlyScores = vi.fn();
  // `doMock` affects only later imports, so it must come before `startApp`.
  vi.doMock('./viewUpload', () => ({ updateRecentlyScores }));
  onTestFinished(() => vi.doUnmock('./viewUpload'));
  const { add, initRTLogging } = await startApp();
  // Faked before `initRTLogging`, so that an interval started there runs on the fake clock.
  vi.useFakeTimers({ toFake: ['setInterval'] });
  await initRTLogging();
  add('a');
  await vi.advanceTimersByTimeAsync(39_000);
  expect(updateRecentlyScores).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1000);
  // `vi.waitFor` in `expectCount` would advance fake timers while it polls.
  vi.useRealTimers();
  expect(updateRecentlyScores).toHaveBeenCalledOnce();
  await expectCount(1);
});
