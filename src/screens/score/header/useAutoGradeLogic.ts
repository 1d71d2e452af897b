/*
 * Builds the handler that takes the user from the score to the introduction of practice mode. It
 * clears the badge, reports the tap twice, once with the score's parameters and once with the
 * user's instruments, pauses playback and then navigates.
 */
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { quizHelpers } from '@/modules/quiz/quizHelpers';
import { scoreStoreChunk, useCurrentScore } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { reportScoreEvent } from '../reportScoreEvent';

/** Returns a function that opens practice mode. */
export function useAutoGradeLogic() {
  // These values are read while rendering, so a tap passes on the address and score of the latest
  // render.
  const navigation = useAppNavigation();
  const score = useCurrentScore();
  const [uri] = useValues([scoreStoreChunk.props.getScoreUri]);
  const { setIsPlaying, setIsShowAutoGradeBadge } = useActions(scoreStoreChunk.actions);

  function onNavigateAutoGradeScreen() {
    setIsShowAutoGradeBadge(false);
    reportScoreEvent(AnalyticsEvents.SCORE_PRACTICE_MODE_CLICK);
    reportEvent('Score Autograde Click', quizHelpers.getUserInstrumentsFromTour());
    // Pause the score, because the introduction has no button for that.
    setIsPlaying(false);
    navigation.navigate(Screen.autoGradeOnboardingScreen, { uri, score });
  }
  return { onNavigateAutoGradeScreen };
}
