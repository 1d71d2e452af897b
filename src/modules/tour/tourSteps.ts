/** Numbers of the tour's steps, which analytics events also use. Removed steps have left gaps. */
export const TourSteps = {
  FIRST_TOUR_SCREEN: 0,
  NAME_INPUT_SCREEN: 1,
  GREETINGS_SCREEN: 2,
  QUIZ_STEP: 3,
  PERSONAL_ANIMATION_SCREEN: 6,
  SET_NOTIFICATION_SCREEN: 7,
  UPDATE_QUIZ_STEP: 9,
} as const;

export const getNextTourStep = (step: number) => Object.values(TourSteps).find((otherStep) => otherStep > step) ?? step;

export const stepsThatEndTour: number[] = [TourSteps.SET_NOTIFICATION_SCREEN, TourSteps.UPDATE_QUIZ_STEP];

/** From this step on, the user has completed the quiz. */
export const TOUR_QUIZ_THIRD_SCREEN = 5;

/** Whether the "Continue" button of the name or greeting step is enabled. Only the name is required. */
export const validateButtonTour = (step: number, userName?: string) =>
  step !== TourSteps.NAME_INPUT_SCREEN || !!userName?.trim();
