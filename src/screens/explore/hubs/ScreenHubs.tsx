import { useEffect } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { translate } from '@/locale';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { type HubListItem, isHubPopular } from '@/records/hubs';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { AppText, AssetIcon, brandColors, colors, CommonTouchable, layout, useAppSafeArea } from '@/ui';
import { HubIcon } from './HubIcon';
import { getHubIcon, getHubTitle } from './hubLooks';
import { reportHubsShown, useHubs } from './useHubs';

/** Every hub that the Browse tab has loaded. */
export function ScreenHubs() {
  useNavHeader(translate('screen_explore.top_hubs'));
  const { hubs, openHub } = useHubs();
  const { bottom } = useAppSafeArea({ bottom: 20 });
  useEffect(() => {
    reportEvent(AnalyticsEvents.BROWSE_OPEN_ALLHUBS);
    reportHubsShown();
    reportEvent(AnalyticsEvents.SCORE_ALL_SHOW);
  }, []);

  return (
    <ScrollView style={styles.screen} contentContainerStyle={[styles.rows, { paddingBottom: bottom }]}>
      {hubs.map((hub) => (
        <ScreenHubsItem key={hub.id} hub={hub} onPress={openHub} />
      ))}
    </ScrollView>
  );
}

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
  rows: { gap: 12, paddingTop: layout.marginXm, paddingHorizontal: layout.baseMarginFromEdges },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, height: 48 },
  title: { flex: 1 },
});
