/*
 * Runs the legacy reducers in a new store and compares the events reported while switches turn
 * with an expected list. `start` installs a reporter that collects pairs of title and value, and
 * then lets `followSwitches` subscribe, so that it compares later states with the initial one.
 */
import { expect, test } from 'vitest';
import { setEventReporter } from '@/reporting';
import { createAppStore, resetStoreState } from '@/store';
import { changeActivitySetting, getActivitySettings } from './activity';
import { legacyReducers } from './legacyReducers';
import { changeScreenKeepAwakeStatus } from './settings';
import { followSwitches } from './switchReports';

function start() {
  const store = createAppStore({ storeTree: legacyReducers });
  const reports: unknown[] = [];
  setEventReporter((title, params) => {
    // Reports read the store, which is not allowed while it reduces.
    store.getState();
    // Kinds of activity without a switch on screen have no event title, so they aren't collected.
    if (title) reports.push([title, params?.['value']]);
  });
  followSwitches(store);
  return { store, reports };
}

test('"Stay awake" is reported once a turn', () => {
  const { store, reports } = start();
  store.dispatch(changeScreenKeepAwakeStatus());
  store.dispatch(changeScreenKeepAwakeStatus());
  expect(reports).toEqual([
    ['Settings: stay awake change', 'off'],
    ['Settings: stay awake change', 'on'],
  ]);
});

test('kinds of activity are reported where a switch shows them', () => {
  const { store, reports } = start();
  // Verb 20 turns off and on again, while 26 and 31 stay off.
  ([20, 20, 26, 31] as const).forEach((verb) => store.dispatch(changeActivitySetting(verb)));
  const off = getActivitySettings(store.getState()).filter(({ value }) => !value);
  expect(off.map(({ verb }) => verb)).toEqual([31, 26]);
  expect(reports).toEqual([
    ['notificationsScreen Settings: score commented turn', 'off'],
    ['notificationsScreen Settings: score commented turn', 'on'],
    ['notificationsScreen Settings: follower turn', 'off'],
  ]);

  // The reset restores the default settings, which `getTurned` ignores, so the number of reports
  // stays at 3.
  store.dispatch(resetStoreState());
  expect(getActivitySettings(store.getState()).every(({ value }) => value)).toBe(true);
  expect(reports).toHaveLength(3);
});
