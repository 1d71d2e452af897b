import { useEffect, useEffectEvent, useRef } from 'react';
import { runAfterModalsClose } from '@platform';
import { platform } from '@/core';
import { ActionSheetContexts } from '@/legacy/settings';
import { requestReviewApp, RequestReviewAppSources } from '@/modules/reviewApp/requestReviewApp';
import { needToAskAppReview } from '@/modules/reviewApp/reviewAppStoreChunk';
import { scoreStoreChunk, TPlaybackStatus, useCurrentScore } from '@/modules/score/scoreStoreChunk';
import { reportEvent } from '@/reporting';
import { getStoreValue, useActions, useValues } from '@/store';
import { showRateScore } from '../score/ratingPrompt';

const { getOpenScorePerSessionCount, getPlaybackStatus } = scoreStoreChunk.props;
const reviewIntervalDays = platform.select({ android: 14, ios: 30 });

/** Calls `onChange` with the previous value whenever `value` changes. */
function useChange<Value>(value: Value, onChange: (previousValue: Value) => void) {
  const previousValue = useRef(value);
  const handleChange = useEffectEvent(onChange);
  useEffect(() => {
    if (previousValue.current !== value) handleChange(previousValue.current);
    previousValue.current = value;
  }, [value]);
}

/** Asks for a rating when a score has played to its end, and for an app review at the third score of a session. */
export function useRateScoreFlow() {
  const score = useCurrentScore();
  const [status, openCount] = useValues([getPlaybackStatus, getOpenScorePerSessionCount]);
  const { askForRating } = useActions({ askForRating: showRateScore });

  /** Id of the score that was played last. The user may have opened another one before the engine reports the end. */
  const lastPlayedScoreId = useRef<number>(undefined);
  useChange(status, (previousStatus) => {
    if (status === TPlaybackStatus.STATE_PLAYING) lastPlayedScoreId.current = score?.id;
    const hasEnded = previousStatus === TPlaybackStatus.STATE_PLAYING && status === TPlaybackStatus.STATE_STOPPED;
    if (!hasEnded || !score || score.id !== lastPlayedScoreId.current || score.isOfficial) return;
    askForRating(score, ActionSheetContexts.PLAYBACK);
  });

  useChange(openCount, (previousCount) => {
    if (previousCount !== 2 || openCount !== 3) return;
    reportEvent('Rate: open 3rd score in session');
    if (!getStoreValue(needToAskAppReview)) return;
    reportEvent('Rate: request rating modal at 3rd score open');
    const options = { opensStoreOnFailure: false, reviewIntervalDays };
    runAfterModalsClose(() => requestReviewApp(RequestReviewAppSources.OPEN_SCORE, undefined, undefined, options));
  });
}
