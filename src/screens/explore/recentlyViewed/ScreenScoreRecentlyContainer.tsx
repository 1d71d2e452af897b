/*
 * Shows the recently viewed scores as a full list that is reloaded on mount and by pulling down.
 * Both paths call `fetchRecentlyScores`, and the list then follows the store.
 */
import { useEffect } from 'react';
import { getRecentlyScores } from '@/legacy/commonScores';
import { translate } from '@/locale';
import { fetchRecentlyScores } from '@/modules/explore/recentlyViewed';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { Screen } from '@/modules/navigation/screenNames';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { usePullToRefresh } from '@/modules/scoreList/usePullToRefresh';
import { useActions, useValues } from '@/store';
import { useScrollToTopOnChange } from '@/ui';
import { openRecentScore } from './openRecentScore';

export default function ScreenScoreRecentlyContainer() {
  useNavHeader(translate('screen_explore.recently_viewed'));
  const [scores] = useValues([getRecentlyScores]);
  const { load, setScreen } = useActions({ ...navigationThunks, load: fetchRecentlyScores });
  const { refreshing, onRefresh } = usePullToRefresh(() => load(Screen.scoreRecently));
  // Returns to the top when the first score changes, for example after a reload has put another
  // one there.
  const listRef = useScrollToTopOnChange([scores[0]?.id]);

  useEffect(() => {
    void setScreen(Screen.scoreRecently);
    void load(Screen.scoreRecently);
  }, [load, setScreen]);

  // The effect above still runs when this returns null, so the list appears once the load has
  // filled the store.
  if (!scores.length) return null;
  // `isLoading` follows the pull gesture's state alone, so the load on mount updates the list
  // without an indicator.
  return (
    <SectionedScoreList
      ref={listRef}
      scores={scores}
      onItemPress={openRecentScore}
      onRefresh={onRefresh}
      refreshing={refreshing}
      isLoading={refreshing}
    />
  );
}
