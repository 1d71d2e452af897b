/*
 * Moves the microphone calibration through its states in the autograde store: "initial",
 * "calibrating", then "completed" with a latency. The tracker lets a reset or a newer start
 * invalidate one that is still waiting.
 */
import { createReadTracker } from '@/api';
import { getStoreValue, store } from '@/store';
import { autogradeMicrophone } from './autogradeMicrophone';
import { autogradeStoreChunk } from './autogradeStoreChunk';

const startTracker = createReadTracker();
const { setCalibrationResult, setCalibrationStatus } = autogradeStoreChunk.actions;
const { getCalibrationStatus } = autogradeStoreChunk.props;

/** Resets a calibration that can't finish because the page or the engine's view was closed. */
export function resetUnfinishedCalibration() {
  // Needed even while the status is "initial", since a pending start could still set it to
  // "calibrating" after the reset.
  startTracker.drop();
  if (getStoreValue(getCalibrationStatus) === 'calibrating') store.dispatch(setCalibrationStatus('initial'));
}

export const startMicrophoneCalibration = () =>
  startTracker.runLatest(async (isCurrent) => {
    const hasStarted = await autogradeMicrophone.startCalibration(isCurrent);
    // The calibration may have finished already.
    if (hasStarted && isCurrent() && getStoreValue(getCalibrationStatus) === 'initial')
      store.dispatch(setCalibrationStatus('calibrating'));
  });

export function completeCalibration(latency: number) {
  // The latency is stored first, so that it's there once the status says "completed".
  store.dispatch(setCalibrationResult(latency));
  store.dispatch(setCalibrationStatus('completed'));
}
