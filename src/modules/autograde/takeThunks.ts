import type { Mistake } from '@platform';
import { createReadTracker } from '@/api';
import { fileSystem, wait } from '@/core';
import { rzn, zeqMode } from '@/modules/score/rzn';
import { getScoreMetaEvent } from '@/modules/score/scoreEvents';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { getStoreValue, type Thunk } from '@/store';
import { showMicrophoneFailure, showRecordingFailure } from './autogradeMicrophone';
import { type AutogradeDetailedResult, AutogradeState, autogradeStoreChunk } from './autogradeStoreChunk';
import { getMistakesPath, recordingPath } from './takeFiles';

const { actions, props } = autogradeStoreChunk;
const { Initial, Preparing, Recording, Reviewing } = AutogradeState;

/** In ms, to get the hands to the instrument. */
const startDelay = 1000;

const starts = createReadTracker();
const isIn = (...states: AutogradeState[]) => states.includes(getStoreValue(props.getState));

export const reportPracticeEvent = (title: string) =>
  reportEvent(title, getScoreMetaEvent(getStoreValue(props.getScore)));

/** Gives up a take that is being prepared or recorded. */
export const cancelTake = (): Thunk => (dispatch) => {
  starts.drop();
  if (isIn(Preparing, Recording)) dispatch(actions.setState(Initial));
};

export const handleMicrophoneLoss = (): Thunk => (dispatch) => {
  dispatch(cancelTake());
  showMicrophoneFailure();
};

/** The state becomes Recording when the engine tells that it plays, after its count-in. */
export const startTake = (): Thunk<Promise<void>> => (dispatch) =>
  starts.newest(async (isWanted) => {
    reportPracticeEvent(AnalyticsEvents.SCORE_PRACTICE_MODE_RECORD_START);
    const isRestart = isIn(Preparing);
    dispatch(actions.resetBeforeRecording());
    dispatch(actions.setState(Preparing));
    try {
      // The earlier start may be counting in already.
      if (isRestart) await rzn.sdk.pause();
      await rzn.sdk.hideZeqMistakes();
      await wait(startDelay);
      if (isWanted()) await rzn.sdk.play(zeqMode.ZeqAssess, recordingPath);
    } catch (error) {
      sendMessage('startTake', error);
      if (!isWanted()) return;
      dispatch(cancelTake());
      showRecordingFailure(error);
    }
  });

export const stopTake = (): Thunk<Promise<void>> => async (dispatch) => {
  reportPracticeEvent(AnalyticsEvents.SCORE_PRACTICE_MODE_RECORD_STOP);
  starts.drop();
  await rzn.sdk.stop().catch((error: unknown) => sendMessage('stopTake', error));
  dispatch(actions.setState(Reviewing));
};

export const onPlaybackChange =
  (isPlaying: boolean): Thunk =>
  (dispatch) => {
    dispatch(actions.setIsPlaying(isPlaying));
    if (isPlaying && isIn(Preparing)) dispatch(actions.setState(Recording));
  };

/** The engine loads the score anew for another part, which ends a count-in. */
export const choosePart =
  (index: number): Thunk =>
  (dispatch) => {
    if (index === getStoreValue(props.getActivePart)) return;
    dispatch(cancelTake());
    dispatch(actions.setActivePart(index));
  };

interface EngineGrade {
  Accuracy: number;
  Rhythm: number;
}

const convertAutogradeResults = ({ Accuracy, Rhythm }: EngineGrade) => ({ accuracy: Accuracy, rhythm: Rhythm });

function parseGrade(data: string) {
  try {
    return convertAutogradeResults(JSON.parse(data) as EngineGrade);
  } catch {
    return undefined;
  }
}

/** In spite of its name, `startMiliSec` counts seconds. */
async function readMistakes(recordPath: string): Promise<AutogradeDetailedResult[]> {
  const text = await fileSystem.readFile(getMistakesPath(recordPath));
  const entries = JSON.parse(text) as { startMiliSec: number; durationSec: number; mistakes: Mistake[] }[];
  return entries.map(({ startMiliSec, durationSec, mistakes }) => ({
    start: startMiliSec,
    duration: durationSec,
    mistakes,
  }));
}

export const onAutogradeAssessmentDone =
  ({ data, recordPath }: { data: string; recordPath: string }): Thunk<Promise<void>> =>
  async (dispatch) => {
    const results = parseGrade(data);
    if (!results || isIn(Preparing)) return;
    const mistakes = await readMistakes(recordPath).catch(() => undefined);
    // The grade of an earlier take must not end the next one.
    if (isIn(Preparing)) return;
    if (mistakes) dispatch(actions.setDetailedResults(mistakes));
    dispatch(actions.setRecordPath(recordPath));
    dispatch(actions.setResults(results));
    dispatch(actions.setState(Reviewing));
  };
