import { memo, useEffect, useRef, useState } from 'react';
import { useReconnection } from '@/core';
import { authStoreChunk, getIsAuthorized, getUserId } from '@/modules/auth/authStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { marketingStoreChunk, tourId } from '@/modules/marketing/marketingStoreChunk';
import { marketingThunks } from '@/modules/marketing/marketingThunks';
import { loadMissingAnswers, loadTourAnswerThunk } from '@/modules/quiz/quizThunks';
import { store, useValues } from '@/store';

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

/** The law's consents can lie over the first tour, which is not in front then. */
const isFirstTourOver = () => !!marketingStorage.get('tourInstallshown');

/** The quiz answers are those of whoever is there, as soon as a first tour has ended and the network allows it. */
export function QuizAnswersLoader() {
  const [isAuthorized, id, isInTour] = useValues([getIsAuthorized, getUserId, authStoreChunk.props.getIsModalInTour]);
  const userId = isAuthorized ? id : null;
  const lastUserId = useRef(userId);
  useEffect(() => {
    if (isInTour || !isFirstTourOver() || userId === lastUserId.current) return;
    lastUserId.current = userId;
    void store.dispatch(loadTourAnswerThunk());
  }, [userId, isInTour]);
  useReconnection(() => {
    if (!isInTour && isFirstTourOver()) store.dispatch(loadMissingAnswers());
  });
  return null;
}
