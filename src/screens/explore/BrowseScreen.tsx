import { useCallback } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { ScoreRow, scoreRowHeight } from '@/modules/score/ScoreRow';
import { checkConnectionSafely } from '@/system';
import { Loader, LoadingError, PageMessage, RootViewScreenComponent } from '@/ui';
import { useScoreList } from './useScoreList';

/** The whole catalogue as one list. */
export function BrowseScreen() {
  const navigation = useAppNavigation();
  const { scores, status, refresh, loadMore } = useScoreList();

  const openScore = useCallback(
    (score: ScoreRecord) => {
      if (checkConnectionSafely()) navigation.push(Screen.score, { score });
    },
    [navigation],
  );

  if (!scores.length) {
    if (status === 'loading') return <Loader isFullScreen />;
    if (status === 'failed') return <LoadingError onRetry={refresh} />;
    return <PageMessage icon="ic_search" title={translate('search.no.results')} text={translate('search.empty')} />;
  }
  return (
    <RootViewScreenComponent>
      <FlatList
        style={styles.list}
        data={scores}
        keyExtractor={({ id }) => String(id)}
        getItemLayout={(_, index) => ({ length: scoreRowHeight, offset: scoreRowHeight * index, index })}
        windowSize={5}
        renderItem={({ item }) => <ScoreRow score={item} onPress={openScore} />}
        onEndReached={status === 'ready' ? loadMore : undefined}
        onRefresh={refresh}
        refreshing={false}
        ListFooterComponent={<View style={styles.footer}>{status === 'loading' && <Loader size="small" />}</View>}
      />
    </RootViewScreenComponent>
  );
}

const styles = StyleSheet.create({ list: { flex: 1, width: '100%' }, footer: { height: 64 } });
