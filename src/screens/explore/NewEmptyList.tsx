import { StyleSheet, View } from 'react-native';
import { getIsOffline, useReconnection } from '@/core';
import { translate } from '@/locale';
import { getIsExploreAnswered } from '@/modules/explore/exploreSelectors';
import { refreshExplore } from '@/modules/explore/exploreThunks';
import { usePullToRefresh } from '@/modules/scoreList/usePullToRefresh';
import { useActions, useValues } from '@/store';
import { AppText, AssetIcon, brandColors, LoadingError, PrimaryButton } from '@/ui';

const offline = {
  icon: 'ic_offline',
  size: 32,
  title: 'offline_indicator.title',
  message: 'offline_indicator.message',
} as const;
const noResults = { icon: 'ic_search', size: 48, title: 'search.no.results', message: 'search.empty' } as const;

/** Tells a search that found nothing from one that couldn't be made. */
export function NewEmptyList() {
  const [isOffline, isAnswered] = useValues([getIsOffline, getIsExploreAnswered]);
  const { onRefresh: retry } = usePullToRefresh(useActions({ refreshExplore }).refreshExplore);
  useReconnection(() => {
    if (!isAnswered) retry();
  });
  if (!isOffline && !isAnswered) return <LoadingError onRetry={retry} />;

  const { icon, size, title, message } = isOffline ? offline : noResults;
  return (
    <View style={styles.column}>
      <AssetIcon type={icon} width={size} height={size} tint={brandColors.contentPrimary} />
      <AppText role="heading" font="f15w450" textAlign="center" localized={title} style={styles.title} />
      <AppText font="f15w400vf" textAlign="center" localized={message} style={styles.message} />
      {isOffline && <PrimaryButton text={translate('actions.try_again')} onPress={retry} style={styles.button} />}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: 'center', marginTop: 32, paddingHorizontal: 16 },
  title: { marginTop: 12, marginBottom: 8 },
  message: { lineHeight: 20 },
  button: { marginTop: 24, paddingHorizontal: 24 },
});
