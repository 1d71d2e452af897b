import { useEffect, useRef, useState } from 'react';
import { setScoreId } from '@/legacy/analytics';
import { changeActivityScoreCount } from '@/legacy/profile';
import { favoritesThunks } from '@/modules/favorites/favoritesThunks';
import { useOnFocus, useRoute } from '@/modules/navigation/navigationHooks';
import { perScreenScores } from '@/modules/score/perScreenScores';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { scoreStoreChunk, useCurrentScore } from '@/modules/score/scoreStoreChunk';
import { useActions, useValues } from '@/store';
import { appEventsEmitter } from '@/system';

const { getInCenterPressed, getIsFullScreen, getIsLoopEnabled, getIsVerticalScroll, getOpenedBy } =
  scoreStoreChunk.props;

/** Updates the heart, because a list may have loaded the record before the user changed it. Links only have an id. */
const updateHeart = (score: ScoreRecord): ScoreRecord =>
  score.isFavorite === undefined ? score : { ...score, isFavorite: favoritesThunks.isInFavorites(score) };

/**
 * Several score screens can be open on top of each other, but they share one state in the store. This hook puts the
 * score of the screen in front into the store. Returns whether the store has this screen's score (`isOpen`), and the
 * newest record of that score.
 */
export function usePerScreenScore(routeScore: ScoreRecord) {
  const currentScore = useCurrentScore();
  // Prefer the current record: a link may have loaded all of it before opening this screen.
  const [score, setScore] = useState(() =>
    currentScore?.id === routeScore.id ? currentScore : updateHeart(routeScore),
  );
  useEffect(() => perScreenScores.register(routeScore.id, setScore), [routeScore.id]);
  const { key: routeKey } = useRoute();
  const [openedBy, isVerticalScroll, isLoopEnabled, isFullScreen, inCenterPressed] = useValues([
    getOpenedBy,
    getIsVerticalScroll,
    getIsLoopEnabled,
    getIsFullScreen,
    getInCenterPressed,
  ]);
  const isOpen = openedBy === routeKey && currentScore?.id === score.id;
  if (isOpen && currentScore !== score) setScore(currentScore);

  const viewState = useRef({});
  useEffect(() => {
    if (isOpen) viewState.current = { isVerticalScroll, isLoopEnabled, isFullScreen, inCenterPressed };
  });

  const actions = useActions({ ...scoreStoreChunk.actions, setScoreId, changeActivityScoreCount });
  useEffect(() => {
    actions.reset();
    return () => {
      actions.reset();
      actions.setScoreId(0);
      actions.changeActivityScoreCount(0);
    };
  }, [actions]);
  useOnFocus(() => {
    actions.setScoreId(score.id);
    if (isOpen) return;
    actions.setCurrentScore(score);
    actions.setOpenedBy(routeKey);
    actions.restoreViewState(viewState.current);
  }, [isOpen, actions, score, routeKey]);
  useOnFocus(() => appEventsEmitter.clearPendingEvents, []);
  return { score, isOpen };
}
