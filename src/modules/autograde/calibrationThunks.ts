/*
 * Offers the calibration steps as thunks, which read and change the autograde store through the
 * `dispatch` and `getState` they receive. A start leads to "calibrating" unless it was dropped or
 * the status has already moved on, and completion stores the latency.
 */
import { createReadTracker } from '@/api';
import type { Thunk } from '@/store';
import { autogradeMicrophone } from './autogradeMicrophone';
import { autogradeStoreChunk } from './autogradeStoreChunk';

const starts = createReadTracker();
const { setCalibrationResult, setCalibrationStatus } = autogradeStoreChunk.actions;
const { getCalibrationStatus } = autogradeStoreChunk.props;

/** Resets a calibration that can't finish because the page or the engine's view was closed. */
export const resetUnfinishedCalibration = (): Thunk => (dispatch, getState) => {
  starts.drop();
  // A completed calibration keeps its status and result.
  if (getCalibrationStatus(getState()) === 'calibrating') dispatch(setCalibrationStatus('initial'));
};

export const startMicrophoneCalibration = (): Thunk<Promise<void>> => (dispatch, getState) =>
  starts.newest(async (isWanted) => {
    // False if the permission is missing or the engine fails; the status then stays as it was, so
    // the user can try again.
    const hasBegun = await autogradeMicrophone.startCalibration(isWanted);
    // The calibration may have finished already.
    if (hasBegun && isWanted() && getCalibrationStatus(getState()) === 'initial')
      dispatch(setCalibrationStatus('calibrating'));
  });

export const completeCalibration =
  (latency: number): Thunk =>
  (dispatch) => {
    dispatch(setCalibrationResult(latency));
    dispatch(setCalibrationStatus('completed'));
  };
