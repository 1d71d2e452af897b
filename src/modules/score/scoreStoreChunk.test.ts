/*
 * Drives the score state through the real store: the tests dispatch actions and read the outcome
 * through selectors. Settings such as tempo, visible parts and note size belong to one score, so
 * tests of them first set the current score and then load its metadata. resetApp runs before each
 * test, which lets them all reuse score 7 without inheriting its settings.
 */
import { beforeEach, expect, test } from 'vitest';
import { asyncStorage } from '@/core';
import { resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import {
  DefaultNoteSizeMap,
  getCurrentPlaybackPercentPosition,
  getCurrentScoreMeta,
  getCurrentScoreMetaOrDefault,
  migrateAutoScrollFlag,
  type ScorePart,
  scoreStoreChunk,
  TFitMode,
} from './scoreStoreChunk';

const { actions, props } = scoreStoreChunk;
const noteSize = DefaultNoteSizeMap[TFitMode.FIT_SCREEN];
/**
 * The ids 0 to 2 match the positions in the list, and all volumes start at 1, so a single changed
 * volume stands out.
 */
const parts = [0, 1, 2].map((id): ScorePart => ({ id, partName: `Part ${id}`, volume: 1 }));
const getMeta = () => getStoreValue(getCurrentScoreMeta);

type Action = Parameters<typeof store.dispatch>[0];
/**
 * Dispatches in the given order. Later actions rely on the state that earlier ones leave behind.
 */
const dispatchAll = (...list: Action[]) => list.forEach((action) => store.dispatch(action));

beforeEach(resetApp);

test('a score gets its own settings when it loads, and loading it again resets them', () => {
  // Score 7 has no metadata yet, so the tempo and the scroll direction can't be changed: both
  // actions leave the state as it was.
  dispatchAll(actions.setCurrentScore({ id: 7 }), actions.setCurrentTempo(1.5), actions.toggleVerticalScroll());
  expect([getMeta(), getStoreValue(props.getIsVerticalScroll)]).toEqual([undefined, false]);

  // The note size passed here isn't kept. The expectation below has the limits 10 and 60 and the
  // default size instead of 0, 0 and 33.
  const loadAction = actions.loadMeta({ scoreId: 7, meta: { parts, noteSizeState: { min: 0, max: 0, current: 33 } } });
  dispatchAll(
    loadAction,
    actions.toggleSoloPart(1),
    actions.setCurrentTempo(0.5),
    actions.setPartVolume({ partId: 2, volume: 0.3 }),
  );
  expect(getMeta()).toMatchObject({
    tempo: 0.5,
    soloPartIds: [1],
    visiblePartIds: [],
    playablePartIds: [0, 1, 2],
    noteSizeState: { min: 10, max: 60, current: noteSize },
  });
  expect(getMeta()?.parts.map(({ volume }) => volume)).toEqual([1, 1, 0.3]);

  // Score 8 has no metadata, so the selector falls back to tempo 1 instead of showing the 0.5 of
  // score 7.
  dispatchAll(actions.setCurrentScore({ id: 8 }));
  expect(getStoreValue(getCurrentScoreMetaOrDefault).tempo).toBe(1);
  // The same action a second time replaces the changed settings: the tempo goes from 0.5 back to
  // 1, and part 1 no longer plays solo.
  dispatchAll(actions.setCurrentScore({ id: 7 }), loadAction);
  expect(getMeta()).toMatchObject({ tempo: 1, soloPartIds: [] });
});

// Each row has a title, the steps after loading and the ids that are visible in the end. No part
// is visible after loading, so in the first row part 2 is shown, part 0 is shown and part 2 is
// hidden again, which leaves 0.
test.each([
  [
    'can be shown and hidden',
    [actions.togglePartVisibility(2), actions.togglePartVisibility(0), actions.togglePartVisibility(2)],
    [0],
  ],
  ['can be shown alone', [actions.setAllPartsVisible(), actions.setSinglePartVisible(1)], [1]],
  ['must exist to be shown alone', [actions.setAllPartsVisible(), actions.setSinglePartVisible(9)], [0, 1, 2]],
])('a part %s', (_, steps, visiblePartIds) => {
  dispatchAll(actions.setCurrentScore({ id: 7 }), actions.loadMeta({ scoreId: 7, meta: { parts } }), ...steps);
  expect(getMeta()?.visiblePartIds).toEqual(visiblePartIds);
});

test('turning on auto-scroll resets the note size and fits the notes to the screen', () => {
  dispatchAll(actions.setCurrentScore({ id: 7 }), actions.loadMeta({ scoreId: 7, meta: {} }));
  dispatchAll(
    actions.setCurrentNoteSize(30),
    actions.setCurrentFitMode(TFitMode.ORIGINAL),
    actions.toggleVerticalScroll(),
  );
  expect(getMeta()).toMatchObject({ fitMode: TFitMode.FIT_SCREEN, noteSizeState: { current: noteSize } });
  // This second toggle turns auto-scroll off again. That direction must not reset the size, so 30
  // stays.
  dispatchAll(actions.setCurrentNoteSize(30), actions.toggleVerticalScroll());
  expect(getMeta()?.noteSizeState.current).toBe(30);
});

test('a pedal key that gets a new action loses its old one', () => {
  const bindKey = (activeKey: string) => actions.setPedalSettingsCustom({ activeKey, activeCode: '66' });
  // Key 66 first turns to the previous page and then moves to nextPage, which empties prevPage.
  // Binding it to nextPage once more must not clear the action it already has.
  dispatchAll(bindKey('prevPage'), bindKey('nextPage'), bindKey('nextPage'));
  expect(getStoreValue(props.getPedalSettings)).toMatchObject({ prevPage: null, nextPage: '66' });
});

// The columns after the title are full screen and inCenterPressed before the tap, then both values
// after it. In full screen, the tap is used up by leaving that mode, so inCenterPressed stays
// false.
test.each([
  ['exits full screen', true, false, [false, false]],
  ['hides the details', false, false, [false, true]],
  ['shows hidden details again', false, true, [false, false]],
])('a tap in the middle of the score %s', (_, isFullScreen, inCenterPressed, layout) => {
  dispatchAll(actions.setIsFullScreen(isFullScreen), actions.setInCenterPressed(inCenterPressed));
  dispatchAll(actions.toggleInCenterPressed({ isLandscape: false }));
  expect([getStoreValue(props.getIsFullScreen), getStoreValue(props.getInCenterPressed)]).toEqual(layout);
});

// 2:00 is 120 seconds, so second 30 is at 30 / 120 = 25 percent. A zero duration, an unreadable
// one and a missing position must all give 0 rather than NaN or infinity.
test.each([
  ['2:00', 30, 25],
  ['0:00', 30, 0],
  ['soon', 30, 0],
  ['2:00', undefined, 0],
])('in a score with the duration %s, second %s is at %d percent', (duration, playbackPosition, percent) => {
  dispatchAll(actions.setCurrentScore({ id: 7, duration }));
  if (playbackPosition) dispatchAll(actions.setPlaybackPosition({ scoreId: 7, playbackPosition }));
  expect(getStoreValue(getCurrentPlaybackPercentPosition)).toBe(percent);
});

test('closing the score screen clears the open score, but keeps its settings and the number of opened scores', () => {
  dispatchAll(
    actions.setCurrentScore({ id: 7 }),
    actions.loadMeta({ scoreId: 7, meta: { parts } }),
    actions.incrementOpenScoreCount(),
  );
  // Playback is turned on first so that the expectation can show that reset turns it off.
  dispatchAll(actions.togglePlayback(), actions.reset());
  expect(getStoreValue(scoreStoreChunk.getRoot)).toMatchObject({
    currentScore: null,
    isPlaying: false,
    openScoreCount: 1,
    scoreMetaMap: { 7: { parts } },
  });
});

test('auto-scroll isn’t offered again if an earlier version of the app has offered it', async () => {
  await asyncStorage.setItem('@isAutoScrollModalShown', 'true');
  await asyncStorage.setItem('@openScoreCount', '5');
  await migrateAutoScrollFlag();
  expect(await asyncStorage.getItem('@openScoreCount')).toBeNull();
  const { isAutoScrollModalShown, storeVersion, openScoreCount } = getStoreValue(scoreStoreChunk.getRoot);
  expect([isAutoScrollModalShown, storeVersion, openScoreCount]).toEqual([true, 1, 0]);
});
