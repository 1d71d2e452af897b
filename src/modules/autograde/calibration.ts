import { createReadTracker } from '@/api';
import { getStoreValue, store } from '@/store';
import { autogradeMicrophone } from './autogradeMicrophone';
import { autogradeStoreChunk } from './autogradeStoreChunk';

const starts = createReadTracker();
const { setCalibrationResult, setCalibrationStatus } = autogradeStoreChunk.actions;
const { getCalibrationStatus } = autogradeStoreChunk.props;

/** Resets a calibration that can't finish because the page or the engine's view was closed. */
export function resetUnfinishedCalibration() {
  starts.drop();
  if (getStoreValue(getCalibrationStatus) === 'calibrating') store.dispatch(setCalibrationStatus('initial'));
}

export const startMicrophoneCalibration = () =>
  starts.newest(async (isWanted) => {
    const hasBegun = await autogradeMicrophone.startCalibration(isWanted);
    // The calibration may have finished already.
    if (hasBegun && isWanted() && getStoreValue(getCalibrationStatus) === 'initial')
      store.dispatch(setCalibrationStatus('calibrating'));
  });

export function completeCalibration(latency: number) {
  store.dispatch(setCalibrationResult(latency));
  store.dispatch(setCalibrationStatus('completed'));
}
