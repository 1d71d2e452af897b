/*
 * Keeps the current step and the completion of the practice mode introduction in a persisted store
 * chunk.
 */
import { createExtendedStoreChunk, useInjectStoreChunk } from '@/store';

/**
 * The order matters: `setNextStep` adds 1, so `FirstStep` (0) leads to `SecondStep` (1), and the
 * persisted step is such a number.
 */
export enum OnboardingSteps {
  FirstStep,
  SecondStep,
  ThirdStep,
  FourthStep,
}

/** The user's progress in the introduction to practice mode. */
export const autoGradeOnboardingScreenStoreChunk = createExtendedStoreChunk('autoGradeOnboarding')({
  owner: 'user',
  initialState: { step: OnboardingSteps.FirstStep, completed: false },
  persist: ['step', 'completed'],
  actions: { setNextStep: (_: void, { step }) => ({ step: step + 1 }) },
});

export const useLoadAutoGradeOnboardingScreenStore = () =>
  useInjectStoreChunk(autoGradeOnboardingScreenStoreChunk, 'screens');
