import type { Mark } from '@platform';
import { createReadTracker } from '@/api';
import { fileSystem, wait } from '@/core';
import { translate } from '@/locale';
import { rzn, zeqMode } from '@/modules/score/rzn';
import { getScoreMetaEvent } from '@/modules/score/scoreEvents';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { getStoreValue, store, type Thunk } from '@/store';
import { showAlertNotification } from '@/ui';
import { showMicrophoneFailure, showRecordingFailure } from './autogradeMicrophone';
import { type AutogradeDetailedResult, AutogradeState, autogradeStoreChunk } from './autogradeStoreChunk';
import { getMistakesPath, recordingPath } from './takeFiles';

const { actions, props } = autogradeStoreChunk;
const { Initial, Preparing, Recording, Reviewing } = AutogradeState;

/** Delay in ms before the count-in, so that the hands can get to the instrument. */
const startDelay = 1000;

const startTracker = createReadTracker();
const isInState = (...states: AutogradeState[]) => states.includes(getStoreValue(props.getState));

export const reportPracticeEvent = (title: string) =>
  reportEvent(title, getScoreMetaEvent(getStoreValue(props.getScore)));

/** Cancels a take that is being prepared or recorded. */
export function cancelTake() {
  startTracker.drop();
  if (isInState(Preparing, Recording)) store.dispatch(actions.setState(Initial));
}

export function handleMicrophoneLoss() {
  cancelTake();
  showMicrophoneFailure();
}

/** Called if a take can't be graded. Shows no message if the user has already started the next one. */
export function handleAssessmentFailure(error: unknown) {
  sendMessage('gradeTake', error);
  if (isInState(Preparing)) return;
  store.dispatch(actions.setState(Initial));
  showAlertNotification({ title: translate('alerts.something_went_wrong') });
}

/** Starts the count-in of a take. After the count-in, `handlePlaybackChange` sets the state to Recording. */
export const startTake = () =>
  startTracker.runLatest(async (isCurrent) => {
    reportPracticeEvent(AnalyticsEvents.SCORE_PRACTICE_MODE_RECORD_START);
    const isRestart = isInState(Preparing);
    store.dispatch(actions.resetBeforeRecording());
    store.dispatch(actions.setState(Preparing));
    try {
      // The count-in of the previous start may be running.
      if (isRestart) await rzn.sdk.pause();
      await rzn.sdk.hideZeqMistakes();
      await wait(startDelay);
      if (isCurrent()) await rzn.sdk.play(zeqMode.ZeqAssess, recordingPath);
    } catch (error) {
      sendMessage('startTake', error);
      if (!isCurrent()) return;
      cancelTake();
      showRecordingFailure(error);
    }
  });

export async function stopTake() {
  reportPracticeEvent(AnalyticsEvents.SCORE_PRACTICE_MODE_RECORD_STOP);
  startTracker.drop();
  await rzn.sdk.stop().catch((error: unknown) => sendMessage('stopTake', error));
  store.dispatch(actions.setState(Reviewing));
}

export function handlePlaybackChange(isPlaying: boolean) {
  store.dispatch(actions.setIsPlaying(isPlaying));
  if (isPlaying && isInState(Preparing)) store.dispatch(actions.setState(Recording));
}

/** Switches to another part. This cancels a take, because the engine reloads the score. */
export function selectPart(index: number) {
  if (index === getStoreValue(props.getActivePart)) return;
  cancelTake();
  store.dispatch(actions.setActivePart(index));
}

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

/** Reads the engine's list of mistakes. Despite its name, `startMiliSec` is in seconds. */
async function readMistakes(recordPath: string): Promise<AutogradeDetailedResult[]> {
  const text = await fileSystem.readFile(getMistakesPath(recordPath));
  return (JSON.parse(text) as Mark[]).map(({ startMiliSec, durationSec, mistakes }) => ({
    start: startMiliSec,
    duration: durationSec,
    mistakes,
  }));
}

export const onAutogradeAssessmentDone =
  ({ data, recordPath }: { data: string; recordPath: string }): Thunk<Promise<void>> =>
  async (dispatch) => {
    const results = parseGrade(data);
    if (!results || isInState(Preparing)) return;
    const mistakes = await readMistakes(recordPath).catch(() => undefined);
    // Ignore the grade of the previous take if the next one has started meanwhile.
    if (isInState(Preparing)) return;
    if (mistakes) dispatch(actions.setDetailedResults(mistakes));
    dispatch(actions.setRecordPath(recordPath));
    dispatch(actions.setResults(results));
    dispatch(actions.setState(Reviewing));
  };
