import { createExtendedStoreChunk } from '@/store';
import { type CoachMarkData, coachMarkId, getCoachMarks } from './coachMarks';

/** What this start is to the installation. */
export const typeOfStart = { INSTALL: 'install', UPDATE: 'update', GENERAL: 'general' } as const;
export type StartMode = (typeof typeOfStart)[keyof typeof typeOfStart];

/** The announcement tour that this build carries. */
export const tourId = 20240930;

interface MarketingState {
  startMode: StartMode | null;
  /** The app's build at the previous start. */
  buildNumber: string | null;
  launchCount: number;
  /** The last announcement tour that the user has been through. */
  tourUpdateId: number;
  /** A tour has ended during this run. */
  isHubsEnabled: boolean;
  isAutoScrollSettingsModalVisible: boolean;
  /** Figures that the tour tells: scores shared last year, scores of verified publishers. */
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
    /** Counts one start. */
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
