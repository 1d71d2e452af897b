/*
 * Works out how the app was started and fetches score counts, and writes both into the marketing
 * store. Errors in either thunk go to `handleError`.
 */
import { handleError } from '@/api';
import { platform } from '@/core';
import { getStoreValue, type Thunk } from '@/store';
import { dynamicContentFieldService } from './marketingServices';
import { marketingStoreChunk, type StartMode, typeOfStart } from './marketingStoreChunk';

const { setStartMode, setBuildNumber, setContentFields } = marketingStoreChunk.actions;

function getStartMode(lastBuild: string | null): StartMode {
  if (!lastBuild) return typeOfStart.INSTALL;
  // Compares numbers, because as strings "99" would be greater than "100". An equal or lower build
  // gives GENERAL.
  return Number(platform.buildNumber) > Number(lastBuild) ? typeOfStart.UPDATE : typeOfStart.GENERAL;
}

export const marketingThunks = {
  /** Determines whether this is the first start after an installation, the first after an update, or neither. */
  checkStartMode: (): Thunk => (dispatch) => {
    try {
      // Must come before `setBuildNumber`, which overwrites the last build: otherwise an update
      // from 120 to 121 would compare 121 with 121 and give GENERAL.
      dispatch(setStartMode(getStartMode(getStoreValue(marketingStoreChunk.props.getBuildNumber))));
      dispatch(setBuildNumber(platform.buildNumber));
    } catch (error) {
      handleError(error);
    }
  },

  loadDynamicFieldContentCount: (): Thunk<Promise<void>> => async (dispatch) => {
    try {
      const reply = await dynamicContentFieldService();
      dispatch(setContentFields({ scoresNew: reply.scores_new, offScoresCount: reply.scores_official }));
    } catch (error) {
      handleError(error);
    }
  },
};
