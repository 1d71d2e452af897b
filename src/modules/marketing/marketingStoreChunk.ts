import { createExtendedStoreChunk } from '@/store';
import { type CoachMarkData, coachMarkId, getCoachMarks } from './coachMarks';

/**
 * How the app was started: for the first time after an installation, for the first time after an update, or otherwise.
 */
export const typeOfStart = { INSTALL: 'install', UPDATE: 'update', GENERAL: 'general' } as const;
export type StartMode = (typeof typeOfStart)[keyof typeof typeOfStart];

/** Id of the announcement tour in this build. */
export const tourId = 20240930;

interface MarketingState {
  startMode: StartMode | null;
  /** Number of the build that was started last. */
  buildNumber: string | null;
  launchCount: number;
  /** Id of the latest announcement tour that the user has seen or doesn't need. */
  tourUpdateId: number;
  /** Whether a tour has ended in this session. */
  isHubsEnabled: boolean;
  isAutoScrollSettingsModalVisible: boolean;
  /** Numbers of scores that the tour shows: those shared last year, and those of verified publishers. */
  contentFields: { scoresNew?: number; offScoresCount?: number };
  coachMarkData: CoachMarkData;
}

const initialState: MarketingState = {
  startMode: null,
  buildNumber: null,
  launchCount: 0,
  tourUpdateId: 20240101,
  isHubsEnabled: false,
  isAutoScrollSettingsModalVisible: false,
  contentFields: { scoresNew: 199329, offScoresCount: 44751 },
  coachMarkData: { coachMarkId: null, currentStep: null, steps: [] },
};

export const marketingStoreChunk = createExtendedStoreChunk('marketing')({
  owner: {
    startMode: 'device',
    buildNumber: 'device',
    launchCount: 'user',
    tourUpdateId: 'device',
    isHubsEnabled: 'device',
    isAutoScrollSettingsModalVisible: 'screen',
    contentFields: 'device',
    coachMarkData: 'user',
  },

  initialState,
  persist: ['tourUpdateId', 'buildNumber', 'launchCount', 'coachMarkData'],
  actions: {
    /** Counts a start of the app. */
    setCustomLaunchInfo: (_: object, { launchCount }) => ({ launchCount: launchCount + 1 }),
    setPartialFieldsCustom: (fields: Partial<MarketingState>) => fields,

    setCoachMarkStepsCustom: (hasRecentScores: boolean) => ({
      coachMarkData: { coachMarkId, currentStep: 0, steps: getCoachMarks(hasRecentScores) },
    }),
    setNextStepCoachMark: (_: void, { coachMarkData }) => {
      const { currentStep, steps } = coachMarkData;
      const isLast = currentStep === steps.length - 1;
      return {
        coachMarkData: {
          steps,
          currentStep: (currentStep ?? 0) + 1,
          coachMarkId: isLast ? coachMarkId : coachMarkData.coachMarkId,
        },
      };
    },
    resetCoachSteps: () => ({ coachMarkData: { coachMarkId, currentStep: -1, steps: [] } }),
  },
});
