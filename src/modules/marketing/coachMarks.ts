interface CoachMark {
  id: number;
  title: string;
  body: string;
  button: string;
}

export interface CoachMarkData {
  /** Id of the sequence of tips that was last loaded or finished. Not used. */
  coachMarkId: number | null;
  /** Index of the tip to show, or -1 after the user has closed the sequence. */
  currentStep: number | null;
  steps: CoachMark[];
}

export const coachMarkId = 20240502;

const recentlyViewedTip: CoachMark = {
  id: 1,
  title: 'Recently viewed',
  body: 'Continue right where you left off last time.',
  button: 'Next',
};

/** Tips about the score screen. They are part of the whole sequence, but that screen also shows them on their own. */
export const scoreCoachMarks = {
  fullScreen: {
    id: 3,
    title: 'Tap for full screen',
    body: 'Single-tap the middle of the score to read in full screen.',
    button: 'Next',
  },
  noteSize: {
    id: 4,
    title: 'Change notation size',
    body: 'Tap the zoom icon to change notation size.',
    button: 'Next',
  },
  cursor: {
    id: 5,
    title: 'Toggle cursor',
    body: 'Toggle the visibility of the audio playback cursor.',
    button: 'Next',
  },
  longPress: {
    id: 6,
    title: 'Long press to move',
    body: 'Long press anywhere on the score to move the cursor.',
    button: 'Got it',
  },
} satisfies Record<string, CoachMark>;

const tips: CoachMark[] = [
  {
    id: 2,
    title: 'Your first score',
    body: "This is the most popular score now, let's give it a try.",
    button: 'Next',
  },
  ...Object.values(scoreCoachMarks),
];

export const getCoachMarks = (hasRecentScores: boolean) => (hasRecentScores ? [recentlyViewedTip, ...tips] : tips);
