/*
 * Follows reported events to their destinations. `reportEvent` queues records, `sendEvents`
 * delivers them, and `callTestControl` asks the test service what has arrived. A spy watches the
 * calls to AppMetrica, and the debug log is read from the store. Service, store and recorded calls
 * are shared by the tests, so they are cleared before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { AppMetrica, device } from '@platform';
import { abStoreChunk, systemStoreChunk } from '@/core';
import { setScoreId } from '@/legacy/analytics';
import { writeCurrentProfileInfo, writeProfileInfo } from '@/legacy/users';
import { prepareApp } from '@/modules/app.test.setup';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { navigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import type { UserProfileInfo } from '@/records/userInfo';
import { AnalyticsEvents } from '@/reporting';
import { getStoreValue, resetStoreState, store } from '@/store';
import { callTestControl } from '../../../service/testClient';
import { sendEvents } from './eventBuffer';
import { eventTitlesByChannel, getChannelNames } from './eventChannels';
import { getScoresWithOrder, reportEvent } from './eventReporting';

type EventRecord = Record<string, unknown>;

prepareApp();
const { dispatch } = store;
/**
 * The spy still calls the real method. `mockClear` only forgets the recorded calls and leaves the
 * spy in place.
 */
const metricaSpy = vi.spyOn(AppMetrica, 'reportEvent');
const titles = Object.values(AnalyticsEvents);

/** Sends all events, and returns the records that the service has received. */
async function getReceivedRecords(count: number): Promise<EventRecord[]> {
  // Declared outside the callback so that the records of the last, successful attempt can be
  // returned.
  let records: EventRecord[] = [];
  // Retries for as long as the callback throws. One call of `sendEvents` may not be enough: it
  // sends at most `buffer_size` records and returns at once while another batch is on its way.
  await vi.waitFor(async () => {
    await sendEvents();
    records = (await callTestControl('events')).body.events.map(({ record }: { record: EventRecord }) => record);
    // A wrong count throws, which starts the next attempt.
    expect(records).toHaveLength(count);
  });
  return records;
}

beforeEach(async () => {
  await callTestControl('reset', {});
  dispatch(resetStoreState());
  metricaSpy.mockClear();
});

test('events have different titles, with three known exceptions', () => {
  // `indexOf` finds the first position of a title, so only its repetitions remain: "a", "b", "a"
  // gives just the second "a".
  const duplicateTitles = titles.filter((title, index) => titles.indexOf(title) !== index);
  // Sorted, so that the order in which the titles are declared doesn't matter. A new title that
  // repeats an existing text makes this fail.
  expect(duplicateTitles.toSorted()).toEqual(['Favorites: remove', 'Score Rating', 'Score Rating Click']);
});

test('each channel receives its events', async () => {
  // Takes the first title of each channel. The `!` relies on every channel having at least one.
  const expected = Object.entries(eventTitlesByChannel).map(([type, channelTitles]) => ({
    type,
    event: [...channelTitles][0]!,
  }));
  expected.forEach(({ event }) => reportEvent(event));
  // A title can belong to several channels and then produces one record for each, so the expected
  // count is the sum over all titles.
  const records = await getReceivedRecords(expected.flatMap(({ event }) => getChannelNames(event)).length);
  for (const expectedRecord of expected) expect(records).toContainEqual(expect.objectContaining(expectedRecord));
  // AppMetrica gets one call per title, however many channels the title has.
  expect(metricaSpy).toHaveBeenCalledTimes(expected.length);
});

/**
 * These values hold for an Android device that isn't a tablet.
 */
const deviceFields = {
  app_version: device.appVersion,
  build_number: device.buildNumber,
  os: 'Android',
  source: 'VL_ANDROID',
  platform: 2,
};

// Each case lists only the fields that matter to it. `absentFields` names keys that must be
// missing altogether, which a partial match of the records can't show.
test.each<{
  name: string;
  title: string;
  params?: EventRecord;
  prepare?: () => void;
  expectedRecords: EventRecord[];
  absentFields?: string[];
}>([
  {
    name: 'a guest',
    title: AnalyticsEvents.VIEW_PAGE,
    expectedRecords: [
      {
        ...deviceFields,
        type: 'kv_view',
        _type: 'kv_view',
        event: 'Page View',
        auth: 'none',
        is_offline: 'offline',
        landscape: 0,
        version: 0,
        launch: 0,
        ab: {},
        'experiments.id': [],
        user_registered: null,
        session_id: '',
        screen: 'Other',
        previous_screen: null,
        'device_data.parameter': expect.arrayContaining(['font scale', 'charge action']),
      },
    ],
    absentFields: ['item', 'score_id', 'score_type', 'tracking_id', 'search_session_id', 'params.key'],
  },
  {
    name: 'an online user with an experiment',
    title: AnalyticsEvents.VIEW_PAGE,
    prepare() {
      // Keeps the rest of the stored user and replaces only the id.
      dispatch(authStoreChunk.actions.setUser({ ...getStoreValue(authStoreChunk.props.getUser), id: 7 }));
      dispatch(authStoreChunk.actions.setAuthMethod('google'));
      dispatch(writeProfileInfo({ userId: 7, dateCreated: 1 } as UserProfileInfo));
      // Another user's profile is stored as the current one. The expected `user_registered` of 1,
      // not 2, shows that the date is looked up by the id of the signed-in user.
      dispatch(writeCurrentProfileInfo({ userId: 8, dateCreated: 2 } as UserProfileInfo));
      dispatch(systemStoreChunk.actions.setNetwork({ isConnected: true, type: 'wifi' }));
      dispatch(abStoreChunk.actions.setExperiments([{ id: 5, name: '', variation: 2, file: null }]));
    },
    expectedRecords: [
      {
        user_id: 7,
        user_registered: 1,
        auth: 'google',
        is_offline: 'online',
        'experiments.id': [5],
        'experiments.variation': [2],
        ab: { 5: 2 },
      },
    ],
  },
  {
    name: 'a score event with parameter lists',
    title: AnalyticsEvents.SCORE_CLICK,
    params: { 'params.key': ['a'], 'params.str_value': ['b'], 'params.value': [3] },
    prepare() {
      dispatch(setScoreId(1001));
      // `score_id` is expected to be "x1", the `idAnalytics`, and not the numeric id.
      dispatch(scoreStoreChunk.actions.setCurrentScore({ id: 1001, idAnalytics: 'x1', isOfficial: true }));
      // Practice mode takes precedence over the screen's orientation. The parameter lists are read
      // by position: "screen_orientation" goes with "practice" and 0, "a" with "b" and 3,
      // "fullscreen_type" with "fullscreen" and 0.
      dispatch(scoreStoreChunk.actions.setViewerMode('practice'));
      dispatch(scoreStoreChunk.actions.setIsFullScreen(true));
      // The id of this session is added only to score events and search events.
      dispatch(searchStoreChunk.actions.createSearchSession('browse'));
    },
    expectedRecords: [
      {
        type: 'score_events',
        item: 'score',
        score_id: 'x1',
        score_type: 'official',
        search_session_id: expect.any(Number),
        'params.key': ['screen_orientation', 'a', 'fullscreen_type'],
        'params.str_value': ['practice', 'b', 'fullscreen'],
        'params.value': [0, 3, 0],
      },
    ],
  },
  {
    name: 'an event of two channels',
    title: AnalyticsEvents.USER_EXPERIMENT_PARTICIPATE,
    params: { value: 5, screen: 'Mine', previousScreen: 'Last' },
    prepare() {
      // Two calls are needed: the second one makes `LibraryMain` the previous screen. The
      // monetization record then takes both route names from the store, while the search record
      // keeps "Mine" and "Last" from the parameters.
      dispatch(navigationStoreChunk.actions.setScreens('LibraryMain'));
      dispatch(navigationStoreChunk.actions.setScreens('ScoreMain'));
    },
    expectedRecords: [
      {
        type: 'kv_monetization',
        value: 5,
        screen: 'ScoreMain',
        previousScreen: 'LibraryMain',
        previous_screen: 'Last',
      },
      { type: 'kv_search', value: 5, screen: 'Mine', previousScreen: 'Last', previous_screen: 'Last' },
    ],
  },
  {
    name: 'parameters that replace some defaults',
    title: AnalyticsEvents.VIEW_PAGE,
    params: { event: 'Other title', score_id: 'mine', screen: null },
    expectedRecords: [{ event: 'Page View', score_id: 'mine', screen: 'Other' }],
  },
  { name: 'an event without a channel', title: 'Dev: something', expectedRecords: [] },
])(
  'the service receives the right records for $name',
  async ({ title, params, prepare, expectedRecords, absentFields = [] }) => {
    prepare?.();
    reportEvent(title, params);
    const records = await getReceivedRecords(expectedRecords.length);
    // Compares the records by position, so they must arrive in the order listed. Further fields in
    // a record are ignored.
    expect(records).toMatchObject(expectedRecords);
    // The array makes the name a single key. As a plain string, "params.key" would be read as the
    // path to `key` inside `params`.
    for (const field of absentFields) expect(records[0]).not.toHaveProperty([field]);
    // Holds for two channels and for none. The `event` field is the title even if the parameters
    // contain another one.
    expect(metricaSpy).toHaveBeenCalledExactlyOnceWith(title, expect.objectContaining({ event: title }));
  },
);

test('an event without a title is not reported', () => {
  reportEvent(undefined);
  reportEvent('');
  expect(metricaSpy).not.toHaveBeenCalled();
});

test('reportEvent does not throw if AppMetrica fails', () => {
  // Fails only the next call, so later tests aren't affected. `reportEvent` calls AppMetrica last
  // and swallows the error.
  metricaSpy.mockImplementationOnce(() => {
    throw new Error('No metrics');
  });
  expect(() => reportEvent('Dev: test')).not.toThrow();
});

test('the debug log records complete events while it is on, and nothing while it is off', () => {
  // A function, because the store has to be read again after each report.
  const getEntries = () => getStoreValue(debugStoreChunk.props.getAnalytics);
  reportEvent(AnalyticsEvents.VIEW_PAGE);
  expect(getEntries()).toEqual([]);
  // Events reported before this aren't added afterwards, so exactly one entry is expected below.
  dispatch(debugStoreChunk.actions.setIsEnabled(true));
  reportEvent(AnalyticsEvents.VIEW_PAGE, { value: 1 });
  expect(getEntries()).toEqual([
    {
      title: 'Page View',
      time: expect.stringMatching(/^\d\d:\d\d:\d\d\.\d{3}$/),
      data: expect.objectContaining({ event: 'Page View', value: 1 }),
    },
  ]);
  // The log gets the record before it's copied for each channel, and `type` is added only to those
  // copies.
  expect(getEntries()[0]!.data).not.toHaveProperty('type');
});

test('the browser’s free storage is not requested for each event', () => {
  // Every event contains the free storage, so ten events read it ten times. At most one of these
  // reads may ask the browser, and none at all is fine too.
  const estimate = vi.fn(async () => ({}));
  vi.stubGlobal('navigator', { storage: { estimate } });
  for (let count = 0; count < 10; count++) reportEvent(AnalyticsEvents.SCORE_CLICK);
  expect(estimate.mock.calls.length).toBeLessThan(2);
});

test('getScoresWithOrder returns the position of each score in a list', () => {
  // Positions start at 1, not 0.
  expect(getScoresWithOrder([{ idAnalytics: 'a' }, { idAnalytics: 'b' }])).toEqual([
    { score_id: 'a', order: 1 },
    { score_id: 'b', order: 2 },
  ]);
  // A missing list counts as an empty one.
  expect(getScoresWithOrder()).toEqual([]);
});
