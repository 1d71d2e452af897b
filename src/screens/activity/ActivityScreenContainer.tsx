/*
 * Shows the activity feed as a recycling list, together with a block for users who aren't signed
 * in. The entries come from the store, while `reloadActivity` and `loadMoreActivity` fetch them,
 * so the screen only starts loads and renders what arrives. The first render, changed settings, a
 * sign-in, a pull to refresh and a retry all go through the same `load`. Leaving the screen clears
 * the pages.
 */
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { useLoadStatus } from '@/api';
import { getActivity, getActivityNotificationHideLoader, getActivitySettings } from '@/legacy/activity';
import { translate } from '@/locale';
import { clearFeedPages, loadMoreActivity, reloadActivity } from '@/modules/activity/feedThunks';
import { NoAuthBlock } from '@/modules/auth/NoAuthBlock';
import { useOnSignIn } from '@/modules/auth/useOnSignIn';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useValues } from '@/store';
import { EmptyList, LoadingError, RecyclingList, ScreenLayoutWrapperElement } from '@/ui';
import { FeedListItem } from './FeedListItem';

/** Feed of other users' activity, such as new followers, comments and scores. */
export default function ActivityScreenContainer() {
  useNavHeader(translate('screens_titles.activity_screen'));
  const [entries, settings, isLoaderHidden] = useValues([
    getActivity,
    getActivitySettings,
    getActivityNotificationHideLoader,
  ]);
  // Covers only loads started through `load`. The refresh spinner follows the store's own flag
  // instead.
  const { load, isLoading, hasFailed } = useLoadStatus(reloadActivity);

  useEffect(() => {
    reportEvent(AnalyticsEvents.NOTIFICATIONS_SHOW);
    return () => {
      clearFeedPages();
      reportEvent(AnalyticsEvents.NOTIFICATIONS_CLOSE);
      reportEvent(AnalyticsEvents.NOTIFICATION_MODAL_VIEW);
    };
  }, []);
  // Runs on mount too, so this is also the first load. A change of the settings requests the feed
  // again, because they decide which entries it has.
  useEffect(load, [load, settings]);
  useOnSignIn(load);

  // The list is empty after a failure as well as when there is no activity, so `hasFailed` has to
  // tell the two apart.
  const emptyView = hasFailed ? <LoadingError onRetry={load} /> : <EmptyActivityList />;
  return (
    <ScreenLayoutWrapperElement>
      <RecyclingList
        data={entries ?? []}
        keyExtractor={(_, index) => String(index)}
        renderItem={({ item }) => <FeedListItem item={item} />}
        estimatedItemSize={200}
        recycleItems
        onEndReached={() => void loadMoreActivity()}
        onRefresh={load}
        refreshing={!isLoaderHidden}
        ListEmptyComponent={isLoading ? null : emptyView}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.content}
      />
      <NoAuthBlock feed />
    </ScreenLayoutWrapperElement>
  );
}

const EmptyActivityList = () => (
  <EmptyList
    icon="bellNotificationIcon"
    heading={translate('activity.empty_list.title')}
    subscription={translate('activity.empty_list.desc')}
  />
);

const styles = StyleSheet.create({ content: { paddingTop: 12 } });
