import { useEffect, useState } from 'react';
import { getRecentlyScores } from '@/legacy/commonScores';
import { translate } from '@/locale';
import { fetchRecentlyScores } from '@/modules/explore/recentlyViewed';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { Screen } from '@/modules/navigation/screenNames';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { useActions, useValues } from '@/store';
import { checkConnectionSafely } from '@/system';
import { useOpenRecentScore } from './useOpenRecentScore';

/** All the scores viewed last. */
export function ScreenScoreRecentlyContainer() {
  useNavHeader(translate('screen_explore.recently_viewed'));
  const [scores] = useValues([getRecentlyScores]);
  const { load, setScreen } = useActions({ ...navigationThunks, load: fetchRecentlyScores });
  const [refreshing, setRefreshing] = useState(false);
  const open = useOpenRecentScore();

  useEffect(() => {
    void setScreen(Screen.scoreRecently);
    void load(Screen.scoreRecently);
  }, [load, setScreen]);

  async function refresh() {
    if (!checkConnectionSafely()) return;
    setRefreshing(true);
    await load(Screen.scoreRecently);
    setRefreshing(false);
  }

  if (!scores.length) return null;
  return (
    <SectionedScoreList
      scores={scores}
      onItemPress={open}
      onRefresh={() => void refresh()}
      refreshing={refreshing}
      isLoading={refreshing}
    />
  );
}
