import { memo, useEffect, useRef, useState } from 'react';
import { useOnReconnect } from '@/core';
import { authStoreChunk, getIsAuthorized, getUserId } from '@/modules/auth/authStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { marketingStoreChunk, tourId } from '@/modules/marketing/marketingStoreChunk';
import { marketingThunks } from '@/modules/marketing/marketingThunks';
import { loadTourAnswerThunk, reloadAnswers } from '@/modules/quiz/quizThunks';
import { store, useValues } from '@/store';

/** Determines whether this is the first start of the app, the first start of a new build, or any other. */
export const CheckMarketingLogicContainer = memo(function CheckMarketingLogicContainer() {
  useEffect(() => store.dispatch(marketingThunks.checkStartMode()), []);
  return null;
});

/** Marks the update tour as seen when a user who was signed in at the start signs out. They know the app already. */
export function SkipUpdateTourAfterSignOut() {
  const [isAuthorized] = useValues([getIsAuthorized]);
  const [wasAuthorized] = useState(isAuthorized);
  useEffect(() => {
    if (wasAuthorized && !isAuthorized) store.dispatch(marketingStoreChunk.actions.setTourUpdateId(tourId));
  }, [wasAuthorized, isAuthorized]);
  return null;
}

/** Whether the first tour is over. Checks a stored flag, not the screen, because legal consents can cover the tour. */
const isFirstTourOver = () => !!marketingStorage.get('tourInstallshown');

/** Loads the quiz answers when the user changes and when the network is back, once the first tour is over. */
export function QuizAnswersLoader() {
  const [isAuthorized, id, isInTour] = useValues([getIsAuthorized, getUserId, authStoreChunk.props.getIsModalInTour]);
  const userId = isAuthorized ? id : null;
  const lastUserId = useRef(userId);
  useEffect(() => {
    if (isInTour || !isFirstTourOver() || userId === lastUserId.current) return;
    lastUserId.current = userId;
    void store.dispatch(loadTourAnswerThunk());
  }, [userId, isInTour]);
  useOnReconnect(() => {
    if (!isInTour && isFirstTourOver()) reloadAnswers();
  });
  return null;
}
