/*
 * Runs the legacy slices together in a real store and checks what their actions do to the state,
 * the storage and the reported events. A table covers plain state changes. The tests after it
 * cover the order of dispatches, event reports, and what happens to settings when the user
 * changes. The event reporter and the persisted storage are shared between tests, so tests that
 * depend on them set them up first.
 */
import { expect, test, vi } from 'vitest';
import { createStorage } from '@platform';
import type { VLScore } from '@/records/VLScore';
import { setEventReporter } from '@/reporting';
import { switchUser, createAppStore, persistStorageEngine, reloadPersistedState, resetStoreState } from '@/store';
import { ActionTypes } from './actionTypes';
import { changeActivitySetting, clearActivity, type FeedEntry, getActivitySettings, saveActivity } from './activity';
import { changeFunnelProcessedStatus, changeFunnelStepStatus, reportFunnelStep } from './analytics';
import { setAppStateNoAuth } from './auth';
import { getDateTimePickerModalState, hideDateTimePickerModal, showDateTimePickerModal } from './dateTimePickerModal';
import { changeSoundfontEnabledStatus, getSoundfontEnabledStatus } from './HQSoundFont';
import { createLegacyReducer } from './legacyReducer';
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

// `spy: true` keeps the real implementation and records its calls. Vitest hoists this above the
// imports, so the calls that the slices make while their modules load are recorded too, and
// `handledTypes` can read the third argument of each.
vi.mock('./legacyReducer', { spy: true });
/** The action types that the slices handle. */
const handledTypes = vi.mocked(createLegacyReducer).mock.calls.flatMap(([, , changes]) => Object.keys(changes));

const createStore = () => createAppStore({ storeTree: legacyReducers });
/**
 * The casts allow records with just the field that these tests look at.
 */
const score = { id: 5 } as VLScore;
const createEntry = (userId: number) => ({ userId }) as FeedEntry;

// Both values are changed before the reset, so the test shows that the owner of a slice decides
// what is reset: the search history belongs to the user, the sound setting to the device.
test('deleting the account resets the user’s values, but not the device’s', () => {
  const store = createStore();
  store.dispatch(updateSearchHistory('polonaise'));
  store.dispatch(changeSoundfontEnabledStatus(false));
  store.dispatch(resetStoreState());
  expect(getHistory(store.getState())).toEqual([]);
  expect(getSoundfontEnabledStatus(store.getState())).toBe(false);
});

// `toString` is a name that every plain object inherits. A plain lookup in the table of changes
// would find that inherited function and run it as a handler, which `Object.hasOwn` prevents.
// `toBe` requires the very same state object, so even an equal copy would fail.
test('an action that no slice handles changes nothing', () => {
  const store = createStore();
  const previousState = store.getState();
  store.dispatch({ type: ActionTypes.SET_LOGIN_SKIPPED });
  store.dispatch({ type: 'toString' });
  store.dispatch(reloadPersistedState());
  expect(store.getState()).toBe(previousState);
});

// All slices receive each action, so a shared type would change two slices at once. The filter
// keeps the repeated occurrences, which names the duplicates when the test fails.
test('no two legacy actions share a type', () => {
  for (const types of [Object.values(ActionTypes), handledTypes])
    expect(types.filter((type, index) => types.indexOf(type) !== index)).toEqual([]);
});

/** Each row has the dispatched actions and the expected state. */
test.each<[string, { type: string; [field: string]: unknown }[], object]>([
  [
    'the legacy sign-in state can be reset',
    [{ type: 'CHANGE_AUTH_STATE', authState: 'LOGGED_IN' }, setAppStateNoAuth()],
    { auth: { authState: 'NO_AUTH' } },
  ],
  [
    'the filter sheet keeps the items of the previous sheet',
    [changeActionSheetModalItems(['Sort by']), changeActionSheetFilters()],
    { settings: { actionSheetType: 'filters', actionSheetItems: ['Sort by'] } },
  ],
  [
    'updating the score of a sheet keeps the sheet’s type',
    [changeActionSheetModalItems([]), updateActionSheetModalScore(score)],
    { settings: { actionSheetType: 'items', actionSheetScore: score } },
  ],
  [
    'the filter sheet keeps the context of the previous rating sheet',
    [changeActionSheetModalRate(score, 'export'), changeActionSheetFilters()],
    { settings: { actionSheetContext: 'export' } },
  ],
  [
    'the filter sheet of courses resets its flags by default',
    [changeActionSheetModalCourses(true, true), changeActionSheetModalCourses()],
    { settings: { actionSheetCourseFromSections: false, actionSheetCourseFilterFavorites: false } },
  ],
  [
    'a repeated search moves to the front of the history, which is case-sensitive',
    ['bach', 'liszt', 'Bach', 'bach'].map(updateSearchHistory),
    { search: { searchHistory: ['bach', 'Bach', 'liszt'] } },
  ],
  [
    'the search history keeps the last ten searches',
    'abcdefghijk'.split('').map(updateSearchHistory),
    { search: { searchHistory: 'kjihgfedcb'.split('') } },
  ],
  [
    'pages of activity are appended until the list is cleared',
    [saveActivity([createEntry(1)]), clearActivity(), saveActivity([createEntry(2)]), saveActivity([createEntry(3)])],
    { activity: { userActivity: [createEntry(2), createEntry(3)] } },
  ],
  ['an empty page of activity is stored as an empty list', [saveActivity([])], { activity: { userActivity: [] } }],
  ['clearing the activity sets it to null', [saveActivity([]), clearActivity()], { activity: { userActivity: null } }],
  [
    'a step of the funnel is marked as done',
    [changeFunnelStepStatus('SCORE_OPEN')],
    { analytics: { funnel: { isProcessed: false, funnelStepsStatuses: { SCORE_OPEN: true, BROWSE_TAB: false } } } },
  ],
  [
    'scores are removed from the legacy songbook by id',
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
    'hiding the toast clears its title, text and button',
    [changeAlertNotification(null)],
    { notifications: { alertNotification: { title: null, text: '', actionTitle: '', actionAlert: null } } },
  ],
  [
    'turning off one notification dialog leaves the others on',
    [changeNotificationModalState('COMMENT')],
    { notifications: { notificationModalState: { ACTIVITY: true, COMMENT: false, MY_SCORES: true, PROFILE: true } } },
  ],
  [
    'after the high-quality sound is turned off, it still counts as used',
    [changeSoundfontEnabledStatus(true), changeSoundfontEnabledStatus(false)],
    { HQSoundFont: { soundfontEnabledStatus: false, hasUsedHQSound: true } },
  ],
])('%s', (_, actions, expected) => {
  const store = createStore();
  actions.forEach((action) => store.dispatch(action));
  // `toMatchObject` ignores fields that a row doesn't list, but arrays have to match in length, so
  // a leftover entry still fails.
  expect(store.getState()).toMatchObject(expected);
});

test('the date picker opens with its new value and callback, not with the previous ones', () => {
  const store = createStore();
  const shownCallbacks: unknown[] = [];
  const [firstCallback, secondCallback] = [vi.fn(), vi.fn()];
  store.dispatch(showDateTimePickerModal(new Date(1), firstCallback));
  store.dispatch(hideDateTimePickerModal());
  // Subscribes only after the first picker has closed, when its callback is still in the state. If
  // the second call set `isVisible` first, the list would start with `firstCallback`. In the right
  // order, the picker is visible after just one of the three dispatches, which gives one entry.
  store.subscribe(() => {
    const { isVisible, onChange } = getDateTimePickerModalState(store.getState());
    if (isVisible) shownCallbacks.push(onChange);
  });
  store.dispatch(showDateTimePickerModal(new Date(2), secondCallback));
  expect(shownCallbacks).toEqual([secondCallback]);
  expect(getDateTimePickerModalState(store.getState()).value).toEqual(new Date(2));
});

test('the funnel reports each step once, from its start to its last step', () => {
  const reportEvent = vi.fn();
  setEventReporter(reportEvent);
  const store = createStore();
  // Comes before the funnel is marked as processed, so it has to go unreported.
  store.dispatch(reportFunnelStep('TOUR_INSTALL'));
  store.dispatch(changeFunnelProcessedStatus(true));
  // The second `BROWSE_TAB` is a repeat, and `SCORE_OPEN` comes after `PRACTICE_MODE`, the last
  // step. Four dispatches therefore give two reports.
  for (const step of ['BROWSE_TAB', 'BROWSE_TAB', 'PRACTICE_MODE', 'SCORE_OPEN'] as const)
    store.dispatch(reportFunnelStep(step));
  expect(reportEvent.mock.calls.map(([title]) => title)).toEqual(['Browse Tab', 'Practice Mode']);
});

test('toggling a notification setting is reported and leaves the other settings unchanged', () => {
  const reportEvent = vi.fn();
  setEventReporter(reportEvent);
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
  // Exactly one call also proves that saving the list beforehand reported nothing.
  expect(reportEvent).toHaveBeenCalledExactlyOnceWith('Push: change setting', { setting: 'likes' });
});

/**
 * Sets up a store with default settings and collects the reports as pairs of title and value. The
 * storage has to be cleared before the store is created, because persisted slices read their
 * stored values for their first state.
 */
function startWithReports() {
  persistStorageEngine.clearStorage();
  const store = createStore();
  const reports: unknown[] = [];
  setEventReporter((title, params) => {
    // Real event reports read the store, which throws while a reducer runs.
    store.getState();
    if (title) reports.push([title, params?.['value']]);
  });
  // Reads the state on each call, so one getter serves before and after a change. The verbs come
  // in the order of the settings list.
  const getDisabledVerbs = () =>
    getActivitySettings(store.getState())
      .filter(({ value }) => !value)
      .map(({ verb }) => verb);
  return { store, reports, getDisabledVerbs };
}

// The setting starts as on, so the first toggle reports `off` and the second `on`.
test('each change of "Stay awake" is reported once', () => {
  const { store, reports } = startWithReports();
  store.dispatch(changeScreenKeepAwakeStatus());
  store.dispatch(changeScreenKeepAwakeStatus());
  expect(reports).toEqual([
    ['Settings: stay awake change', 'off'],
    ['Settings: stay awake change', 'on'],
  ]);
});

test('a changed activity setting is only reported if it has a switch on screen', () => {
  const { store, reports, getDisabledVerbs } = startWithReports();
  // Verb 20 goes off and on again, then 26 and 31 go off. Only 26 has no report, which leaves
  // three for four changes.
  ([20, 20, 26, 31] as const).forEach((verb) => store.dispatch(changeActivitySetting(verb)));
  // 31 comes first although it was toggled last, because the order is that of the settings, not of
  // the toggles.
  expect(getDisabledVerbs()).toEqual([31, 26]);
  expect(reports).toEqual([
    ['notificationsScreen Settings: score commented turn', 'off'],
    ['notificationsScreen Settings: score commented turn', 'on'],
    ['notificationsScreen Settings: follower turn', 'off'],
  ]);

  // The reset turns 26 and 31 on again, but the number of reports stays at three because the user
  // didn't toggle them.
  store.dispatch(resetStoreState());
  expect(getDisabledVerbs()).toEqual([]);
  expect(reports).toHaveLength(3);
});

test('when stored activity settings are restored, missing kinds are added and duplicates are removed', () => {
  const { store, getDisabledVerbs } = startWithReports();
  // Verb 31 is stored twice with different values. The first entry wins, so it stays off, and the
  // kinds 20, 21, 26 and 30 are added at the end as turned on.
  const storedSettings = [
    { verb: 31, value: false },
    { verb: 22, value: true },
    { verb: 31, value: true },
  ];
  // Writes straight to the storage of user 2. This has to come before `switchUser(2)`, which reads
  // it.
  createStorage('2-persist').set('activity', { activitySettings: storedSettings });
  store.dispatch(switchUser(2));
  const getVerbs = () => getActivitySettings(store.getState()).map(({ verb }) => verb);
  expect([getVerbs(), getDisabledVerbs()]).toEqual([[31, 22, 20, 21, 26, 30], [31]]);

  // Toggling after the restore shows that the repaired list still works: 30 goes off, and the
  // order and the other values stay.
  store.dispatch(changeActivitySetting(30));
  expect([getVerbs(), getDisabledVerbs()]).toEqual([
    [31, 22, 20, 21, 26, 30],
    [31, 30],
  ]);
  // Signs out again, since `startWithReports` clears the storage but doesn't switch the user.
  store.dispatch(switchUser());
});

test('settings that change because of a sign-in or sign-out are not reported', () => {
  const { store, reports, getDisabledVerbs } = startWithReports();
  const getSwitches = () => [getScreenKeepAwakeStatus(store.getState()), getDisabledVerbs()];
  store.dispatch(switchUser(1));
  // These two toggles belong to user 1 and are the only changes that count as reports.
  store.dispatch(changeScreenKeepAwakeStatus());
  store.dispatch(changeActivitySetting(31));
  store.dispatch(switchUser());
  // Signing out brings back the defaults, with the screen kept awake and no verb disabled.
  expect(getSwitches()).toEqual([true, []]);
  store.dispatch(switchUser(1));
  // The second sign-in restores what user 1 had stored. The values have now flipped back and
  // forth, yet there are still two reports.
  expect(getSwitches()).toEqual([false, [31]]);
  expect(reports).toHaveLength(2);
  store.dispatch(switchUser());
});
