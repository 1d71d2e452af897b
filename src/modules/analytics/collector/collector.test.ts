/*
 * Tests event collection at three levels. The transport runs with fake timers, in-memory storage
 * and a mocked `dispatch`, to check batching, retries and duplicates. The library runs with a
 * mocked transport, to check what the channels pass on. The last test runs the app's own setup
 * against the test service. Options and held events live in modules, so tests that need a fresh
 * library reset the modules and import them again.
 */
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { callTestControl, getLoggedRequests } from '../../../../service/testClient';
import { createAnalyticsTransport } from './createAnalyticsTransport';
import type { LoggedRecord, PersistentStorage } from './LogStorage';

// The first import of the app is slow. Here, it doesn't count toward the timeout of a test.
beforeAll(() => import('@/modules/app.test.setup'));

const getTitles = (records: { event: string }[]) => records.map(({ event }) => event);

describe('the transport', () => {
  const dispatch = vi.fn<(records: LoggedRecord[]) => Promise<{ httpStatus: number }>>();
  // Returns the event names of each `dispatch` call, with one inner list per batch.
  const getSentBatches = () => dispatch.mock.calls.map(([records]) => getTitles(records));
  // Outlives a single transport, so creating another one in the same test acts as a restart of the
  // app.
  let storedText: string | null;
  const persistentStorage: PersistentStorage = {
    get: async () => storedText,
    set: async (value) => void (storedText = value),
    clear: async () => void (storedText = null),
  };
  const createTransport = () =>
    createAnalyticsTransport({ options: { limit: 3 }, persistentStorage, dispatch, logger: { error: () => {} } });
  // The async variant lets promises settle between timers. The transport needs that, because its
  // storage and `dispatch` are asynchronous.
  const advanceTime = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

  beforeEach(() => {
    vi.useFakeTimers();
    dispatch.mockReset().mockResolvedValue({ httpStatus: 200 });
    storedText = null;
  });

  test('sends a batch once it is full and no more events have been added for a while', async () => {
    const transport = createTransport();
    // Two events are below the limit of 3, so even five seconds don't send them.
    for (const event of ['a', 'b']) transport.queue({ event });
    await advanceTime(5);
    expect(getSentBatches()).toEqual([]);
    // The third event fills the batch and starts a wait of one second. Adding "d" after 0.9
    // seconds starts the wait again, so nothing is sent 1.8 seconds after "c", but the batch goes
    // out 0.1 seconds later. It holds three events, and "d" stays behind.
    transport.queue({ event: 'c' });
    await advanceTime(0.9);
    transport.queue({ event: 'd' });
    await advanceTime(0.9);
    expect(getSentBatches()).toEqual([]);
    await advanceTime(0.1);
    expect(getSentBatches()).toEqual([['a', 'b', 'c']]);

    transport.setOptions({ retryInterval: 3000 });
    // `send` doesn't need a full batch: "d" and "e" go out although the limit is 3. The wait now
    // follows the new interval, so they leave after 3 seconds and not after 2.9.
    transport.send({ event: 'e' });
    await advanceTime(2.9);
    expect(getSentBatches()).toHaveLength(1);
    await advanceTime(0.1);
    expect(getSentBatches()[1]).toEqual(['d', 'e']);
  });

  test('tries to send a batch five times, and then again after a restart', async () => {
    // Status 0 makes each attempt fail. A minute is enough for all five attempts, and shows that
    // no sixth one follows.
    dispatch.mockResolvedValue({ httpStatus: 0 });
    createTransport().send({ event: 'a' });
    await advanceTime(60);
    expect(getSentBatches()).toEqual(Array(5).fill(['a']));

    dispatch.mockResolvedValue({ httpStatus: 200 });
    // The second transport finds "a" in the storage and sends it, which is the sixth call. The
    // third one finds nothing left, so the count stays at 6.
    createTransport().flush();
    await advanceTime(1);
    createTransport().flush();
    await advanceTime(1);
    expect(getSentBatches()).toHaveLength(6);
  });

  test('sends equal records only once', async () => {
    const transport = createTransport();
    // The three records fill a batch, but the two with value 1 are equal apart from their ids, so
    // only 1 and 2 are sent.
    for (const value of [1, 1, 2]) transport.queue({ event: 'a', value });
    await advanceTime(1);
    // Equal to a record that was already sent, so its batch is dispatched empty. It must also
    // leave the pending list, or it would be handled again after a restart.
    transport.send({ event: 'a', value: 2 });
    await advanceTime(1);
    expect(dispatch.mock.calls.map(([records]) => records.map(({ value }) => value))).toEqual([[1, 2], []]);
    expect(JSON.parse(storedText!)).toMatchObject({ pending: [] });
  });
});

describe('the library', () => {
  /** Loads the analytics library again, and configures it with mocks instead of the app's options. */
  async function configureAnalytics(options: object = {}) {
    // The transport tests leave fake timers on.
    vi.useRealTimers();
    // `configure` only works once per loaded module. Both imports have to follow the reset, so
    // that `analytics` and the channel share the same new context.
    vi.resetModules();
    const { analytics } = await import('./analytics');
    const { createAnalyticsChannel } = await import('./createAnalyticsChannel');
    const transport = { send: vi.fn(), queue: vi.fn() };
    const logger = { log: vi.fn(), error: vi.fn() };
    // The options come last, so a test can replace a default or remove it by passing undefined.
    analytics.configure({ transport, logger, getParameters: () => ({ common: 1 }), ...options });
    return { analytics, transport, logger, channel: createAnalyticsChannel('kv_view') };
  }

  // The three lists run in parallel, with one position per parameter. Text goes to `str_value`
  // with 0 as its value, while a number or flag goes to `value` with an empty string. A pair fills
  // both, so `['b', 7]` gives "b" and 7, and an undefined parameter is left out. Without `params`
  // there are no lists at all, but an empty object gives empty ones.
  test.each([
    ['an event without parameters', undefined, {}],
    ['empty parameters', {}, { 'params.key': [], 'params.str_value': [], 'params.value': [] }],
    [
      'parameters of each type',
      { title: 'a', count: 3, flag: true, skip: undefined, pair: ['b', 7] },
      {
        'params.key': ['title', 'count', 'flag', 'pair'],
        'params.str_value': ['a', '', '', 'b'],
        'params.value': [0, 3, true, 7],
      },
    ],
  ])('converts %s to the format of the service', async (_, params, lists) => {
    const { channel, transport } = await configureAnalytics();
    // `common` and `_type` try to override the configured parameter and the channel's name, and
    // both must lose.
    channel.send({ event: 'a', params, common: 0, _type: 'mine' });
    expect(transport.queue).toHaveBeenCalledExactlyOnceWith(
      { event: 'a', ...lists, common: 1, _type: 'kv_view' },
      'kv_view',
    );
  });

  test('logs an error if a method is called before `configure`, but still runs that method', async () => {
    vi.useRealTimers();
    vi.resetModules();
    const { analytics } = await import('./analytics');
    const channel = (await import('./createAnalyticsChannel')).createAnalyticsChannel('kv_view');
    // These calls come before `configure`, when there is no logger yet. Their errors are kept and
    // reach the logger once it is configured.
    analytics.disableTracking();
    channel.setParams({});
    const [transport, logger] = [
      { send: vi.fn(), queue: vi.fn() },
      { log: vi.fn(), error: vi.fn() },
    ];
    analytics.configure({ transport, logger });
    channel.send({ event: 'a' });
    expect(logger.error.mock.calls.flat()).toEqual([
      '[RT Analytics]: attempt to use method "disableTracking" before analytics configuration',
      '[RT Analytics]: attempt to use method "setParams" on "kv_view" channel before analytics configuration',
    ]);
    // Tracking was turned off before `configure`, and configuring doesn't turn it on again.
    expect(transport.queue).not.toHaveBeenCalled();
  });

  test('with `lazy`, holds events back until it is initialized', async () => {
    const { analytics, channel, transport } = await configureAnalytics({ lazy: true });
    channel.send({ event: 'a' });
    channel.sendImmediately({ event: 'b' });
    // Neither way of sending may reach the transport yet, not even `sendImmediately`.
    expect([transport.queue, transport.send].flatMap((send) => send.mock.calls)).toEqual([]);
    analytics.initialize();
    // Held events keep their way of sending: "a" goes to `queue` and "b" to `send`.
    expect(getTitles([transport.queue, transport.send].map((send) => send.mock.lastCall![0]))).toEqual(['a', 'b']);
  });

  test('with `sendOnce`, sends an event once, or once for each value of a field', async () => {
    const { channel, transport } = await configureAnalytics();
    // The call without a field and the calls by `id` are remembered separately, so "a" is sent
    // once without an id, and once each for ids 1 and 2.
    channel.sendOnce({ event: 'a' });
    channel.sendOnce({ event: 'a' });
    for (const id of [1, 1, 2]) channel.sendOnce({ event: 'a', id }, 'id');
    expect(transport.queue.mock.calls.map(([{ id }]) => id)).toEqual([undefined, 1, 2]);
  });

  test('drops events while tracking is off', async () => {
    const { analytics, channel, transport } = await configureAnalytics();
    analytics.disableTracking();
    // This event is lost for good, and isn't sent when tracking is turned on again.
    channel.send({ event: 'a' });
    analytics.enableTracking();
    channel.send({ event: 'b' });
    expect(getTitles(transport.queue.mock.calls.map(([record]) => record))).toEqual(['b']);
  });

  test('adds the user, experiments and screen to each event, and logs an error if a required parameter is missing', async () => {
    // Without `getParameters`, the library uses the values from `setUser`, `setExperiments` and
    // `setScreen`.
    const { analytics, channel, transport, logger } = await configureAnalytics({
      getParameters: undefined,
      getSessionId: () => 's',
    });
    analytics.setUser({ id: 5, auth: null });
    analytics.setExperiments({ 7: 2 });
    analytics.setScreen('Main');
    channel.send({ event: 'a' });
    // `auth` is missing because null values are dropped.
    expect(transport.queue.mock.lastCall![0]).toEqual({
      event: 'a',
      user_id: 5,
      7: 2,
      screen: 'Main',
      session_id: 's',
      _type: 'kv_view',
    });
    // The session id is provided, so only the unified id is reported. The event is still queued
    // without it.
    expect(logger.error).toHaveBeenCalledExactlyOnceWith(
      '[RT Analytics]: required parameter "unified_id" is not provided.',
    );
  });
});

test.each([
  ['off', false, ['Score View']],
  ['on', true, ['Score View', '[TEST] Score View']],
])('copies of events are only sent while the service’s analytics test is on (now %s)', async (_, isOn, expected) => {
  await callTestControl('reset', {});
  // A buffer of one event and a short interval let the event go out without waiting for others.
  await callTestControl('settings', {
    switches: { 'test.analytics': isOn },
    rt_analytics: { buffer_size: 1, retry_interval: 1 },
  });
  // Loads the app's modules anew, so that neither the mocks' configuration nor the previous case's
  // state carries over.
  vi.resetModules();
  (await import('@/modules/app.test.setup')).prepareApp();
  const { initAnalytics, getIsAnalyticsTestEnabled } = await import('../initAnalytics');
  const { initRTLogging } = await import('../eventBuffer');
  const { experimentalReportEvent } = await import('../eventReporting');
  await initRTLogging();
  initAnalytics();
  await vi.waitFor(async () => expect(await getLoggedRequests('/v2/common/hello')).toHaveLength(1));
  await vi.waitFor(() => expect(getIsAnalyticsTestEnabled()).toBe(isOn));

  experimentalReportEvent('Score View', { score_id: 'x' });
  await vi.waitFor(async () => {
    const { events } = (await callTestControl('events')).body;
    // Both lists are sorted because the order in which the event and its copy arrive doesn't
    // matter.
    expect(getTitles(events.map(({ record }: { record: { event: string } }) => record)).toSorted()).toEqual(
      expected.toSorted(),
    );
  });
});
