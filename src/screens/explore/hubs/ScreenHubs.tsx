/*
 * Shows the hubs from the store as a vertical list of rows with an icon, a title and a chevron. It
 * sends no request of its own: `useHubs` supplies both the data and the function that opens a
 * pressed hub.
 */
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { translate } from '@/locale';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { type HubListItem, isHubPopular } from '@/records/hubs';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { AppText, AssetIcon, brandColors, colors, CommonTouchable, layout, RecyclingList, useAppSafeArea } from '@/ui';
import { HubIcon } from './HubIcon';
import { getHubIcon, getHubTitle } from './hubStyles';
import { reportHubsShown, useHubs } from './useHubs';

/** Lists all hubs, which the Browse tab has already loaded. */
export default function ScreenHubs() {
  useNavHeader(translate('screen_explore.top_hubs'));
  // Without a limit, the whole list is used, still minus the one hub that `useHubs` leaves out.
  const { hubs, openHub } = useHubs();
  const { bottom } = useAppSafeArea({ bottom: 20 });
  useEffect(() => {
    reportEvent(AnalyticsEvents.BROWSE_OPEN_ALLHUBS);
    reportHubsShown();
    reportEvent(AnalyticsEvents.SCORE_ALL_SHOW);
  }, []);

  // The estimated size of 60 is a row's height of 48 plus its bottom margin of 12. Update it along
  // with those styles.
  return (
    <RecyclingList
      data={hubs}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => <ScreenHubsItem hub={item} onPress={openHub} />}
      estimatedItemSize={60}
      style={styles.screen}
      contentContainerStyle={{ paddingTop: layout.marginXm, paddingBottom: bottom }}
    />
  );
}

/**
 * `HubIcon` is rendered even without a known icon, because its empty space keeps the titles
 * aligned across the rows.
 */
const ScreenHubsItem = ({ hub, onPress }: { hub: HubListItem; onPress: (hub: HubListItem) => void }) => (
  <CommonTouchable
    testID={isHubPopular(hub.id) ? 'Hubs hub' : undefined}
    onPress={() => onPress(hub)}
    style={styles.row}
  >
    <HubIcon icon={getHubIcon(hub.icon)} />
    <AppText font="f15w400vf" rawText={getHubTitle(hub)} numberOfLines={1} style={styles.title} />
    <AssetIcon type="ic_chevron_right" tint={brandColors.contentSecondary} />
  </CommonTouchable>
);

const styles = StyleSheet.create({
  screen: { backgroundColor: colors.white },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    height: 48,
    marginBottom: 12,
    marginHorizontal: layout.baseMarginFromEdges,
  },
  title: { flex: 1 },
});
