/** Reports tell these numbers, so they keep the gaps that former steps have left. */
export const TourSteps = {
  FIRST_TOUR_SCREEN: 0,
  NAME_INPUT_SCREEN: 1,
  GREETINGS_SCREEN: 2,
  QUIZ_STEP: 3,
  PERSONAL_ANIMATION_SCREEN: 6,
  SET_NOTIFICATION_SCREEN: 7,
  UPDATE_QUIZ_STEP: 9,
} as const;
