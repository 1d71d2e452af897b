import { createExtendedStoreChunk, getOwnersByKey } from '@/store';
import { type CoachMarkData, coachMarkId, getCoachMarks } from './coachMarks';

/**
 * How the app was started: for the first time after an installation, for the first time after an update, or otherwise.
 */
export const typeOfStart = { INSTALL: 'install', UPDATE: 'update', GENERAL: 'general' } as const;
export type StartMode = (typeof typeOfStart)[keyof typeof typeOfStart];

/** Id of the announcement tour in this build. */
export const tourId = 20240930;

const device = {
  startMode: null as StartMode | null,
  /** Number of the build that was started last. */
  buildNumber: null as string | null,
  /** Id of the latest announcement tour that the user has seen or doesn't need. */
  tourUpdateId: 20240101,
  /** Whether a tour has ended in this session. */
  isHubsEnabled: false,
  /** Numbers of scores that the tour shows: those shared last year, and those of verified publishers. */
  contentFields: { scoresNew: 199329, offScoresCount: 44751 } as { scoresNew?: number; offScoresCount?: number },
};

const user = {
  launchCount: 0,
  coachMarkData: { coachMarkId: null, currentStep: null, steps: [] } as CoachMarkData,
};

const screen = { isAutoScrollSettingsModalVisible: false };

const initialState = { ...device, ...user, ...screen };

export const marketingStoreChunk = createExtendedStoreChunk('marketing')({
  owner: getOwnersByKey({ device, user, screen }),
  initialState,
  persist: ['tourUpdateId', 'buildNumber', 'launchCount', 'coachMarkData'],
  actions: {
    /** Counts a start of the app. */
    setCustomLaunchInfo: (_: object, { launchCount }) => ({ launchCount: launchCount + 1 }),
    setPartialFieldsCustom: (fields: Partial<typeof initialState>) => fields,

    setCoachMarkStepsCustom: (hasRecentScores: boolean) => ({
      coachMarkData: { coachMarkId, currentStep: 0, steps: getCoachMarks(hasRecentScores) },
    }),
    setNextStepCoachMark: (_: void, { coachMarkData }) => {
      const { currentStep, steps } = coachMarkData;
      const isLastStep = currentStep === steps.length - 1;
      return {
        coachMarkData: {
          steps,
          currentStep: (currentStep ?? 0) + 1,
          coachMarkId: isLastStep ? coachMarkId : coachMarkData.coachMarkId,
        },
      };
    },
    resetCoachSteps: () => ({ coachMarkData: { coachMarkId, currentStep: -1, steps: [] } }),
  },
});
