import { expect, test } from 'vitest';
import { systemStoreChunk } from '@/core';
import { setEventReporter } from '@/reporting';
import { createAppStore, createStoreChunkManager, resetStoreState } from '@/store';
import { changeActivitySetting, getActivitySettings } from './activity';
import { legacyReducers } from './legacyReducers';
import { changeScreenKeepAwakeStatus, getScreenKeepAwakeStatus } from './settings';
import { followSwitches } from './switchReports';

function start() {
  const store = createAppStore({ storeTree: legacyReducers });
  createStoreChunkManager(store).injectChunk({ storeChunk: systemStoreChunk, treeKey: 'modules' });
  const reports: unknown[] = [];
  setEventReporter((title, params) => {
    // Reports read the store, which is not allowed while it reduces.
    store.getState();
    if (title) reports.push([title, params?.['value']]);
  });
  followSwitches(store);
  return { store, reports };
}

test('"Stay awake" is reported once a turn, and the score screen follows it', () => {
  const { store, reports } = start();
  store.dispatch(changeScreenKeepAwakeStatus());
  expect(systemStoreChunk.props.getKeepAwake(store.getState())).toBe(false);
  store.dispatch(changeScreenKeepAwakeStatus());
  expect(systemStoreChunk.props.getKeepAwake(store.getState())).toBe(true);
  expect(getScreenKeepAwakeStatus(store.getState())).toBe(true);
  expect(reports).toEqual([
    ['Settings: stay awake change', 'off'],
    ['Settings: stay awake change', 'on'],
  ]);
});

test('kinds of activity are reported where a switch shows them', () => {
  const { store, reports } = start();
  ([20, 20, 26, 31] as const).forEach((verb) => store.dispatch(changeActivitySetting(verb)));
  const off = getActivitySettings(store.getState()).filter(({ value }) => !value);
  expect(off.map(({ verb }) => verb)).toEqual([31, 26]);
  expect(reports).toEqual([
    ['notificationsScreen Settings: score commented turn', 'off'],
    ['notificationsScreen Settings: score commented turn', 'on'],
    ['notificationsScreen Settings: follower turn', 'off'],
  ]);

  store.dispatch(resetStoreState());
  expect(getActivitySettings(store.getState()).every(({ value }) => value)).toBe(true);
  expect(reports).toHaveLength(3);
});
