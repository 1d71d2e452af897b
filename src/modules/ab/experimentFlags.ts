import { useEffect } from 'react';
import { abStoreChunk, platform } from '@/core';
import { getCurrentLocale, translationExperimentId } from '@/locale';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { type RootState, store, type Thunk, useValues } from '@/store';
import { registerExperiments } from './abThunks';

const analyticsExpId = 3271;
const practiceModeExpId = 5236;
export const tourQuizBasedFeedExpId = 4924;

const { getExperiments } = abStoreChunk.props;

export const getExperimentVariation = (id: number, state: RootState = store.getState()) =>
  getExperiments(state).find((experiment) => experiment.id === id)?.variation;

export function useExperimentVariation(id: number) {
  const [variation] = useValues([(state) => getExperimentVariation(id, state)], [id]);
  return variation;
}

/** Reports to the service that the user takes part in an experiment, and also reports an event. */
function reportParticipation(id: number) {
  void store.dispatch(registerExperiments([id]));
  reportEvent(AnalyticsEvents.USER_EXPERIMENT_PARTICIPATE, { value: id });
}

/** Reports that the user takes part in an experiment: on mount, or as soon as `isEnabled` is true. */
function useParticipation(id: number | null | undefined, isEnabled = true) {
  useEffect(() => {
    if (isEnabled && id) reportParticipation(id);
  }, [isEnabled, id]);
}

/** Always true, because all users have the refreshed design now. */
export const getIsFaceliftExp = () => true;
export const useIsFaceLiftExp = getIsFaceliftExp;

export const usePracticeModeFeatureFlag = () => !!useExperimentVariation(practiceModeExpId);

export const useIsAnalyticsExp = () => useParticipation(analyticsExpId);
export const getIsAnalyticsExp = () => getExperimentVariation(analyticsExpId) === 2;

export const useIsTranslateExp = () => useParticipation(translationExperimentId, /es|pt/.test(getCurrentLocale()));

/** Reports that the user takes part in the quiz's experiment, as soon as they reach the page with `isInitTest`. */
export const useIsQuizExp = ({ idExp, isInitTest }: { idExp?: number | null; isInitTest: boolean }) =>
  useParticipation(idExp, isInitTest);

export function useIsAutogradeAcquisitionExp(isEnabled: boolean) {
  const id = platform.isIos ? 4879 : 4876;
  useParticipation(id, isEnabled);
  const variation = useExperimentVariation(id) ?? 1;
  return !platform.isTablet && variation >= 2;
}

/** Returns true in variation 2 of an experiment. Also reports participation, unless `shouldRegister` is false. */
function useExperimentFlag(id: number, shouldRegister = true) {
  useParticipation(id, shouldRegister);
  return useExperimentVariation(id) === 2;
}

export const useIsRebrandingExp = (shouldRegister = true) =>
  useExperimentFlag(platform.isIos ? 5359 : 5362, shouldRegister);
export const useIsNativeProgressBarExp = () => useExperimentFlag(5113);
export const useIsTourUpdateExp = () => useExperimentFlag(platform.isIos ? 5023 : 5026);

export const useIsTourQuizBasedFeedExp = () => useParticipation(tourQuizBasedFeedExpId);
export const getIsTourQuizBasedFeedExp = (state: RootState) =>
  getExperimentVariation(tourQuizBasedFeedExpId, state) === 2;
export const getIsTourQuizBasedFeedExpActive = (state: RootState) =>
  !!getExperimentVariation(tourQuizBasedFeedExpId, state);

/** Adds the user to the experiment in which the feed is based on the tour's quiz. They stay in it from then on. */
export const registerTourQuizBasedFeedExp = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  const variation = getExperimentVariation(tourQuizBasedFeedExpId, getState()) ?? null;
  dispatch(abStoreChunk.actions.setTourQuizBasedFeedVariation(variation));
  reportParticipation(tourQuizBasedFeedExpId);
};
