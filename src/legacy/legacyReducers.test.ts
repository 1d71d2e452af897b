import { expect, test, vi } from 'vitest';
import { createStorage } from '@platform';
import type { VLScore } from '@/records/VLScore';
import { setEventReporter } from '@/reporting';
import { switchUser, createAppStore, persistStorageEngine, reloadPersistedState, resetStoreState } from '@/store';
import { ActionTypes } from './actionTypes';
import { changeActivitySetting, clearActivity, type FeedEntry, getActivitySettings, saveActivity } from './activity';
import { changeFunnelProcessedStatus, changeFunnelStepStatus, reportFunnelStep } from './analytics';
import { setAppStateNoAuth } from './auth';
import { getDateTimePickerModal, hideDateTimePickerModal, showDateTimePickerModal } from './dateTimePickerModal';
import { changeSoundfontEnabledStatus, getSoundfontEnabledStatus } from './HQSoundFont';
import { legacyReducers } from './legacyReducers';
import {
  changeAlertNotification,
  changeNotificationModalState,
  changeNotificationSetting,
  getStateNotificationSettings,
  saveNotificationSettings,
} from './notifications';
import { getHistory, updateSearchHistory } from './search';
import {
  changeActionSheetFilters,
  changeActionSheetModalCourses,
  changeActionSheetModalItems,
  changeActionSheetModalRate,
  changeScreenKeepAwakeStatus,
  getScreenKeepAwakeStatus,
  updateActionSheetModalScore,
} from './settings';

const createStore = () => createAppStore({ storeTree: legacyReducers });
const score = { id: 5 } as VLScore;
const entry = (userId: number) => ({ userId }) as FeedEntry;

test('a deleted account takes its own with it, and leaves the device what is the device’s', () => {
  const store = createStore();
  store.dispatch(updateSearchHistory('polonaise'));
  store.dispatch(changeSoundfontEnabledStatus(false));
  store.dispatch(resetStoreState());
  expect(getHistory(store.getState())).toEqual([]);
  expect(getSoundfontEnabledStatus(store.getState())).toBe(false);
});

test('an action that no slice answers changes nothing', () => {
  const store = createStore();
  const before = store.getState();
  store.dispatch({ type: ActionTypes.SET_LOGIN_SKIPPED });
  store.dispatch({ type: 'toString' });
  store.dispatch(reloadPersistedState());
  expect(store.getState()).toBe(before);
});

test('no older action is taken for another', () => {
  const types = Object.values(ActionTypes);
  expect(types.filter((type, index) => types.indexOf(type) !== index)).toEqual([]);
});

/** Each row: what is sent, and what the state then holds. */
test.each<[string, { type: string; [field: string]: unknown }[], object]>([
  [
    'an older sign-in, undone',
    [{ type: 'CHANGE_AUTH_STATE', authState: 'LOGGED_IN' }, setAppStateNoAuth()],
    { auth: { authState: 'NO_AUTH' } },
  ],
  [
    'a sheet of filters leaves the rows of the last sheet',
    [changeActionSheetModalItems(['Sort by']), changeActionSheetFilters()],
    { settings: { actionSheetType: 'filters', actionSheetItems: ['Sort by'] } },
  ],
  [
    'a new score in the sheet leaves its type',
    [changeActionSheetModalItems([]), updateActionSheetModalScore(score)],
    { settings: { actionSheetType: 'items', actionSheetScore: score } },
  ],
  [
    'only rows and scores forget where a rating was asked for',
    [changeActionSheetModalRate(score, 'export'), changeActionSheetFilters()],
    { settings: { actionSheetContext: 'export' } },
  ],
  [
    'the filters of courses start without their flags',
    [changeActionSheetModalCourses(true, true), changeActionSheetModalCourses()],
    { settings: { actionSheetCourseFromSections: false, actionSheetCourseFilterFavorites: false } },
  ],
  [
    'a repeated search moves to the front, letters count',
    ['bach', 'liszt', 'Bach', 'bach'].map(updateSearchHistory),
    { search: { searchHistory: ['bach', 'Bach', 'liszt'] } },
  ],
  [
    'ten searches are remembered',
    'abcdefghijk'.split('').map(updateSearchHistory),
    { search: { searchHistory: 'kjihgfedcb'.split('') } },
  ],
  [
    'pages of activity, from none at all',
    [saveActivity([entry(1)]), clearActivity(), saveActivity([entry(2)]), saveActivity([entry(3)])],
    { activity: { userActivity: [entry(2), entry(3)] } },
  ],
  ['an empty page of activity is a page', [saveActivity([])], { activity: { userActivity: [] } }],
  ['no activity', [saveActivity([]), clearActivity()], { activity: { userActivity: null } }],
  [
    'a step of the funnel',
    [changeFunnelStepStatus('SCORE_OPEN')],
    { analytics: { funnel: { isProcessed: false, funnelStepsStatuses: { SCORE_OPEN: true, BROWSE_TAB: false } } } },
  ],
  [
    'scores leave the older songbook by their ids',
    [
      { type: 'UPDATE_SCORES_OF_SONGBOOK', scores: [{ id: 1 }, { id: 2 }, { id: 3 }] },
      { type: 'REMOVE_SCORES', scores: [{ id: 2 }, { id: 9 }] },
    ],
    {
      songBookScores: {
        scores: [
          { id: 1, key: '0' },
          { id: 3, key: '1' },
        ],
      },
    },
  ],
  [
    'a toast without a title shows nothing',
    [changeAlertNotification(null)],
    { notifications: { alertNotification: { title: null, text: '', actionTitle: '', actionAlert: null } } },
  ],
  [
    'one flag of the notification dialogs',
    [changeNotificationModalState('COMMENT')],
    { notifications: { notificationModalState: { ACTIVITY: true, COMMENT: false, MY_SCORES: true, PROFILE: true } } },
  ],
  [
    'better sound was used once, even when it is off again',
    [changeSoundfontEnabledStatus(true), changeSoundfontEnabledStatus(false)],
    { HQSoundFont: { soundfontEnabledStatus: false, hasUsedHQSound: true } },
  ],
])('%s', (_, actions, expected) => {
  const store = createStore();
  actions.forEach((action) => store.dispatch(action));
  expect(store.getState()).toMatchObject(expected);
});

test('the date picker comes up with its own value and callback', () => {
  const store = createStore();
  const seen: unknown[] = [];
  const [first, second] = [vi.fn(), vi.fn()];
  store.dispatch(showDateTimePickerModal(new Date(1), first));
  store.dispatch(hideDateTimePickerModal());
  store.subscribe(() => {
    const { isVisible, onChange } = getDateTimePickerModal(store.getState());
    if (isVisible) seen.push(onChange);
  });
  store.dispatch(showDateTimePickerModal(new Date(2), second));
  expect(seen).toEqual([second]);
  expect(getDateTimePickerModal(store.getState()).value).toEqual(new Date(2));
});

test('each step of the funnel is reported once, from its start to its last one', () => {
  const report = vi.fn();
  setEventReporter(report);
  const store = createStore();
  store.dispatch(reportFunnelStep('TOUR_INSTALL'));
  store.dispatch(changeFunnelProcessedStatus(true));
  for (const step of ['BROWSE_TAB', 'BROWSE_TAB', 'PRACTICE_MODE', 'SCORE_OPEN'] as const)
    store.dispatch(reportFunnelStep(step));
  expect(report.mock.calls.map(([title]) => title)).toEqual(['Browse Tab', 'Practice Mode']);
});

test('a notification setting turns over by itself', () => {
  const report = vi.fn();
  setEventReporter(report);
  const store = createStore();
  store.dispatch(
    saveNotificationSettings([
      { name: 'comments', value: true },
      { name: 'likes', value: true },
    ]),
  );
  store.dispatch(changeNotificationSetting('likes'));
  expect(getStateNotificationSettings(store.getState())).toEqual([
    { name: 'comments', value: true },
    { name: 'likes', value: false },
  ]);
  expect(report).toHaveBeenCalledExactlyOnceWith('Push: change setting', { setting: 'likes' });
});

function startWithReports() {
  persistStorageEngine.clearStorage();
  const store = createStore();
  const reports: unknown[] = [];
  setEventReporter((title, params) => {
    // Reports read the store, which is not allowed while it reduces.
    store.getState();
    if (title) reports.push([title, params?.['value']]);
  });
  const getOff = () =>
    getActivitySettings(store.getState())
      .filter(({ value }) => !value)
      .map(({ verb }) => verb);
  return { store, reports, getOff };
}

test('"Stay awake" is reported once a turn', () => {
  const { store, reports } = startWithReports();
  store.dispatch(changeScreenKeepAwakeStatus());
  store.dispatch(changeScreenKeepAwakeStatus());
  expect(reports).toEqual([
    ['Settings: stay awake change', 'off'],
    ['Settings: stay awake change', 'on'],
  ]);
});

test('kinds of activity are reported where a switch shows them', () => {
  const { store, reports, getOff } = startWithReports();
  ([20, 20, 26, 31] as const).forEach((verb) => store.dispatch(changeActivitySetting(verb)));
  expect(getOff()).toEqual([31, 26]);
  expect(reports).toEqual([
    ['notificationsScreen Settings: score commented turn', 'off'],
    ['notificationsScreen Settings: score commented turn', 'on'],
    ['notificationsScreen Settings: follower turn', 'off'],
  ]);

  store.dispatch(resetStoreState());
  expect(getOff()).toEqual([]);
  expect(reports).toHaveLength(3);
});

test('a stored list of activity switches gains missing kinds and loses duplicates', () => {
  const { store, getOff } = startWithReports();
  const stored = [
    { verb: 31, value: false },
    { verb: 22, value: true },
    { verb: 31, value: true },
  ];
  createStorage('2-persist').set('activity', { activitySettings: stored });
  store.dispatch(switchUser(2));
  const getVerbs = () => getActivitySettings(store.getState()).map(({ verb }) => verb);
  expect([getVerbs(), getOff()]).toEqual([[31, 22, 20, 21, 26, 30], [31]]);

  store.dispatch(changeActivitySetting(30));
  expect([getVerbs(), getOff()]).toEqual([
    [31, 22, 20, 21, 26, 30],
    [31, 30],
  ]);
  store.dispatch(switchUser());
});

test('switches that turn because their user leaves or comes back are not reported', () => {
  const { store, reports, getOff } = startWithReports();
  const getSwitches = () => [getScreenKeepAwakeStatus(store.getState()), getOff()];
  store.dispatch(switchUser(1));
  store.dispatch(changeScreenKeepAwakeStatus());
  store.dispatch(changeActivitySetting(31));
  store.dispatch(switchUser());
  expect(getSwitches()).toEqual([true, []]);
  store.dispatch(switchUser(1));
  expect(getSwitches()).toEqual([false, [31]]);
  expect(reports).toHaveLength(2);
  store.dispatch(switchUser());
});
