/*
 * Transposes score 7 and checks the key name in the state, the calls that reach the engine and the
 * reported event. loadScore provides the metadata that changeTransposeThunk needs, since it does
 * nothing without an original key. Calls recorded while the app starts are cleared before each
 * test, so the expected lists hold just the test's own calls.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { clearDeviceCalls, getDeviceCalls } from '@platform/deviceHooks';
import { getReportedTitles, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { getCurrentScoreMeta, scoreStoreChunk } from './scoreStoreChunk';
import { saveScoreMetaSettingsThunk } from './scoreThunks';
import { changeTransposeThunk } from './transposition';

const { actions } = scoreStoreChunk;
/**
 * Cutting 10 characters removes the module name and the separator. The double brackets keep each
 * call as one array, because flatMap flattens one level.
 */
const getEngineCalls = () =>
  getDeviceCalls().flatMap(({ api, args }) => (api.startsWith('RznModule') ? [[api.slice(10), ...args]] : []));

/** Opens a score and stores its metadata, as if the engine had read it. */
function loadScore(keysig?: string, key = 0, transposedKeys?: number[]) {
  store.dispatch(actions.setCurrentScore({ id: 7, keysig }));
  store.dispatch(
    saveScoreMetaSettingsThunk({
      key,
      transposedKeys,
      parts: [
        { partName: '', volume: 1 },
        { partName: 'Cello', volume: 80 },
      ],
    }),
  );
}

beforeEach(async () => {
  await resetApp();
  clearDeviceCalls();
});

// The new key is (key + diff + 12) % 12. From C, both 6 and -6 give 6, but upwards it is named F♯
// and downwards G♭. A distance of 0 also picks the flat name, and B plus 1 wraps around to C.
test.each([
  ['C major, A minor', 6, 'F♯, d♯'],
  ['C major, A minor', -6, 'G♭, e♭'],
  ['C major, A minor', -12, 'C, a'],
  ['F♯ major, D♯ minor', 0, 'G♭, e♭'],
  ['F♯ major, D♯ minor', 1, 'G, e'],
  ['F♯ major, D♯ minor', -1, 'F, d'],
  ['B major, G♯ minor', 1, 'C, a'],
  ['C♯ major, A♯ minor', 12, 'C♯, a♯'],
])('%s transposed by %d semitones is %s', async (keysig, diff, transpose) => {
  loadScore(keysig);
  await store.dispatch(changeTransposeThunk(diff));
  expect(getStoreValue(getCurrentScoreMeta)).toMatchObject({ transpose, transposeDiff: diff });
  expect(getEngineCalls()).toEqual([['setTranspose', diff]]);
  expect(getReportedTitles()).toContain('Score Transpose');
});

// In both cases the thunk returns before it calls the engine: 13 is above the limit, and an
// unknown key gives no original key to start from.
test.each([
  ['by more than 12 semitones', 'C major, A minor', 13],
  ['from an unknown key', 'H-Dur', 1],
])('a score isn’t transposed %s', async (_, keysig, diff) => {
  loadScore(keysig);
  await store.dispatch(changeTransposeThunk(diff));
  expect(getEngineCalls()).toEqual([]);
});

// -3 stands for three flats, which is E♭ with key 3. Two semitones up is key 5, F. Loading again
// resets the distance to 0, and the part without a name gets one from its position.
test('a score whose record has no key uses the engine’s key, and returns to that key when the score is reloaded', async () => {
  loadScore(undefined, -3);
  await store.dispatch(changeTransposeThunk(2));
  expect(getStoreValue(getCurrentScoreMeta)).toMatchObject({ transpose: 'F, d' });
  loadScore(undefined, -3);
  expect(getStoreValue(getCurrentScoreMeta)).toMatchObject({
    transpose: 'E♭, c',
    transposeDiff: 0,
    parts: [
      { id: 0, partName: 'Part #1' },
      { id: 1, partName: 'Cello' },
    ],
  });
});

test('the name of the new key matches the key signature that is drawn', async () => {
  const drawnKeys = Array<number>(25).fill(0);
  // The list covers the distances -12 to 12, so distance 1 is at index 13. Its five flats select
  // D♭; without them, the positive distance would select C♯.
  drawnKeys[12 + 1] = -5;
  loadScore(undefined, 0, drawnKeys);
  await store.dispatch(changeTransposeThunk(1));
  expect(getStoreValue(getCurrentScoreMeta)).toMatchObject({ transpose: 'D♭, b♭' });
});

test('playback continues at the same position after a transposition', async () => {
  // Must come before the transposition, which sets the timer that restores the position.
  vi.useFakeTimers();
  loadScore();
  store.dispatch(actions.togglePlayback());
  await store.dispatch(changeTransposeThunk(2));
  // Stored after the transposition but before the timer fires, so the restored position has to be
  // read late, when the timer runs.
  store.dispatch(actions.setPlaybackPosition({ scoreId: 7, playbackPosition: 12.5 }));
  vi.runAllTimers();
  vi.useRealTimers();
  expect(getEngineCalls()).toEqual([
    ['setTranspose', 2],
    ['setCurrentSecond', 12.5, true, true],
  ]);
});
