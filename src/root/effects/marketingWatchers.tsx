import { memo, useEffect, useRef, useState } from 'react';
import { getIsAuthorized, getUserId } from '@/modules/auth/authStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { marketingStoreChunk, tourId } from '@/modules/marketing/marketingStoreChunk';
import { marketingThunks } from '@/modules/marketing/marketingThunks';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { loadTourAnswerThunk } from '@/modules/quiz/quizThunks';
import { getStoreValue, store, useValues } from '@/store';

/** Finds out what this start is: the first one, the first of a new build, or one of many. */
export const CheckMarketingLogicContainer = memo(function CheckMarketingLogicContainer() {
  useEffect(() => store.dispatch(marketingThunks.checkStartMode()), []);
  return null;
});

/** Who has used the app signed in needs no tour of its news as a guest. */
export function SignOutWatcher() {
  const [isAuthorized] = useValues([getIsAuthorized]);
  const [wasAuthorized] = useState(isAuthorized);
  useEffect(() => {
    if (wasAuthorized && !isAuthorized) store.dispatch(marketingStoreChunk.actions.setTourUpdateId(tourId));
  }, [wasAuthorized, isAuthorized]);
  return null;
}

/** Nobody gets the quiz answers of the user before. A guest who has just given some keeps them when signing in. */
export function QuizAnswersWatcher() {
  const [isAuthorized, id] = useValues([getIsAuthorized, getUserId]);
  const userId = isAuthorized ? id : null;
  const lastUserId = useRef(userId);
  useEffect(() => {
    if (userId === lastUserId.current) return;
    const areGuestsOwn = !lastUserId.current && getStoreValue(quizStoreChunk.props.getQuizAnswersNames).length > 0;
    lastUserId.current = userId;
    if (!areGuestsOwn && marketingStorage.get('tourInstallshown')) void store.dispatch(loadTourAnswerThunk());
  }, [userId]);
  return null;
}
