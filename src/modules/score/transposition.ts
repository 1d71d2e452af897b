import { transposeDefaultValues } from '@/records/keySignatures';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { incrementActivityScoreCount } from './activityCount';
import { rzn, transposeLimit } from './rzn';
import { createEventParam, getScoreMetaEvent } from './scoreEvents';
import { getCurrentScoreMeta, getPlaybackPosition, scoreStoreChunk } from './scoreStoreChunk';

interface KeyClass {
  key: number;
  value: string;
  equal?: string;
}

/** The 12 keys. `key` counts the semitones above C. `equal` is the other name of the key, written with flats. */
export const transposeChangeValues: KeyClass[] = [
  { key: 0, value: 'C, a' },
  { key: 1, value: 'C♯, a♯', equal: 'D♭, b♭' },
  { key: 2, value: 'D, b' },
  { key: 3, value: 'E♭, c' },
  { key: 4, value: 'E, c♯' },
  { key: 5, value: 'F, d' },
  { key: 6, value: 'F♯, d♯', equal: 'G♭, e♭' },
  { key: 7, value: 'G, e' },
  { key: 8, value: 'A♭, f' },
  { key: 9, value: 'A, f♯' },
  { key: 10, value: 'B♭, g' },
  { key: 11, value: 'B, g♯', equal: 'C♭, a♭' },
];

/** Returns the key in which a score is written: from its record, or otherwise from the engine's number of sharps. */
export function getOriginalKey(keysig?: string | null, sharps?: number) {
  if (!keysig) return transposeDefaultValues.find(({ key }) => key === sharps)?.value ?? 'C, a';
  const keyText = keysig.replace(' major', '').replace(' minor', '').toLowerCase();
  return transposeDefaultValues.find(({ value }) => value.toLowerCase() === keyText)?.value;
}

export const getTransposeValue = (keyText: string) =>
  transposeChangeValues.find(({ value, equal }) => value === keyText || equal === keyText);

export const getNewTransposeKey = (key: number, diff: number) => (key + diff + 12) % 12;

export function getNewTransposeValue(originalKey: KeyClass | undefined, targetKey: KeyClass | undefined, diff: number) {
  return (diff <= 0 && targetKey?.equal) || targetKey?.value || originalKey?.value;
}

/** Delay in ms before the playback position is set again. The engine may lose it when the notes change. */
const restoreDelay = 1000;

/** Transposes the open score. `diff` is the distance from the original key in semitones. */
export const changeTransposeThunk =
  (diff: number): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const meta = getCurrentScoreMeta(getState());
    if (!meta?.originalTranspose || diff < transposeLimit.minValue || diff > transposeLimit.maxValue) return;
    const score = scoreStoreChunk.props.getCurrentScore(getState());
    const wasPlaying = scoreStoreChunk.props.getIsPlaying(getState());

    const originalKey = getTransposeValue(meta.originalTranspose);
    const targetPitchClass = getNewTransposeKey(originalKey?.key ?? getTransposeValue(meta.transpose)?.key ?? 0, diff);
    const targetKey = transposeChangeValues.find(({ key }) => key === targetPitchClass);
    // Negative if the new key has flats. If its signature is unknown, negative when transposing down.
    const sharpsOrDiff = meta.transposedKeys?.[diff - transposeLimit.minValue] ?? diff;
    const transpose = getNewTransposeValue(originalKey, targetKey, sharpsOrDiff) ?? meta.originalTranspose;
    dispatch(scoreStoreChunk.actions.setTranspose({ transpose, transposeDiff: diff }));
    try {
      await rzn.sdk.setTranspose(diff);
    } catch (error) {
      return sendMessage('changeTranspose', error);
    }
    await dispatch(incrementActivityScoreCount());

    const restorePosition = () => void rzn.sdk.setCurrentSecond(getPlaybackPosition(score?.id)(getState()));
    if (wasPlaying) setTimeout(restorePosition, restoreDelay);
    reportEvent(AnalyticsEvents.SCORE_TRANSPOSE, {
      ...getScoreMetaEvent(score),
      ...createEventParam('transpose_value', String(diff), diff),
    });
  };
