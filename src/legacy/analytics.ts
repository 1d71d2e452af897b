/*
 * Remembers the open score and the progress of a new user through a funnel. `reportFunnelStep`
 * checks the stored flags, sends the event and then marks the step, so a repeated call finds the
 * mark and stops. Steps are ignored until `changeFunnelProcessedStatus(true)` has been dispatched.
 */
import { reportEvent } from '@/reporting';
import type { RootState, Thunk } from '@/store';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

/** Steps of the funnel for new users, with their event titles. */
export const FUNNEL_DICTIONARY = {
  TOUR_INSTALL: 'Tour Install',
  SCREEN_WELCOME: 'Screen Welcome',
  BROWSE_TAB: 'Browse Tab',
  SCORE_OPEN: 'Score Open',
  PRACTICE_MODE: 'Practice Mode',
} as const;
export type FunnelStep = keyof typeof FUNNEL_DICTIONARY;

const initialState = {
  scoreId: undefined as number | undefined,
  funnel: {
    isProcessed: false,
    funnelStepsStatuses: {
      TOUR_INSTALL: false,
      SCREEN_WELCOME: false,
      BROWSE_TAB: false,
      SCORE_OPEN: false,
      PRACTICE_MODE: false,
    } as Record<FunnelStep, boolean>,
  },
  ftue: { step: 0, isStarted: false, isFinished: false, popoverStatus: false, popoverRect: null, ftueAbId: null },
  previousScreen: null,
  screen: null,
};
const getSlice = createSliceSelector('analytics', initialState);

export const AnalyticsReducer = createLegacyReducer('user', initialState, {
  SET_SCORE_ID: ['scoreId'],
  // Despite its name, `isProcessed` is true while the funnel is running. The spread keeps the
  // steps that are already marked.
  CHANGE_FUNNEL_PROCESSED_STATUS: ({ funnel }, { isProcessed }: { isProcessed: boolean }) => ({
    funnel: { ...funnel, isProcessed },
  }),
  // Can only mark a step, not clear it. Both levels are copied so that the other steps and
  // `isProcessed` survive.
  CHANGE_FUNNEL_STEP_STATUS: ({ funnel }, { stepName }: { stepName: FunnelStep }) => ({
    funnel: { ...funnel, funnelStepsStatuses: { ...funnel.funnelStepsStatuses, [stepName]: true } },
  }),
});

/** Sets the id of the open score, or 0 for none. While a score is open, events contain `item: 'score'`. */
export const setScoreId = AnalyticsReducer.createSetter('SET_SCORE_ID');
export const changeFunnelProcessedStatus = (isProcessed: boolean) =>
  AnalyticsReducer.action('CHANGE_FUNNEL_PROCESSED_STATUS', { isProcessed });
export const changeFunnelStepStatus = (stepName: FunnelStep) =>
  AnalyticsReducer.action('CHANGE_FUNNEL_STEP_STATUS', { stepName });

/**
 * Undefined until an id is first set, but 0 after a score is closed, so test for both.
 */
export const getOpenScoreId = (state: RootState) => getSlice(state).scoreId;
export const getFunnelProcessedStatus = (state: RootState) => getSlice(state).funnel.isProcessed;
export const getFunnelStepStatus = (state: RootState, step: FunnelStep) =>
  getSlice(state).funnel.funnelStepsStatuses[step];

/** Reports a step once. Does nothing before the funnel has started or after its last step. */
export const reportFunnelStep =
  (step: FunnelStep): Thunk =>
  (dispatch, getState) => {
    if (!getFunnelProcessedStatus(getState()) || getFunnelStepStatus(getState(), step)) return;
    reportEvent(FUNNEL_DICTIONARY[step]);
    dispatch(changeFunnelStepStatus(step));
    // This step ends the funnel even if earlier ones were never reported, since the order isn't
    // checked. If "BROWSE_TAB" is still unmarked then, later calls for it do nothing.
    if (step === 'PRACTICE_MODE') dispatch(changeFunnelProcessedStatus(false));
  };
