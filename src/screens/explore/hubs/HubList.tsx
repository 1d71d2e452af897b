/*
 * Loads the hubs and shows the first of them as a horizontal row of chips under a title that leads
 * to the full list. `fetchHubList` fills the store, `useHubs` reads the hubs back from it, and its
 * `openHub` handles a press on a chip. The list is requested on mount, when the sign-in state
 * changes and after a reconnect.
 */
import { useEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useOnReconnect } from '@/core';
import { translate } from '@/locale';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { fetchHubList } from '@/modules/explore/hubThunks';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { Screen } from '@/modules/navigation/screenNames';
import type { HubListItem } from '@/records/hubs';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { AppText, brandColors, CommonTouchable, layout, ListTitleWithMore } from '@/ui';
import { HubIcon } from './HubIcon';
import { getHubIcon, getHubTitle } from './hubStyles';
import { reportHubsShown, useHubs } from './useHubs';

/** The row of hubs at the top of the Browse tab. */
export function HubList() {
  const [isAuthorized] = useValues([getIsAuthorized]);
  const { loadHubs, setScreen } = useActions({ ...navigationThunks, loadHubs: fetchHubList });
  const { navigate } = useAppNavigation();
  // The limit counts the hub that `useHubs` leaves out, so the row has six chips if that hub is
  // among the first seven.
  const { hubs, openHub } = useHubs(7);
  // `isAuthorized` isn't used in the effect, but as a dependency it reloads the list after signing
  // in or out. `void` drops the promise, because React accepts only a cleanup function or nothing
  // from an effect.
  useEffect(() => void loadHubs(), [isAuthorized, loadHubs]);
  useOnReconnect(() => void loadHubs());
  // The empty dependency list ties this report to the mount, so reloading the hubs doesn't repeat
  // it.
  useEffect(reportHubsShown, []);

  function onAllHubsPress() {
    reportEvent(AnalyticsEvents.SCORE_ALL_CLICK);
    void setScreen(Screen.allHubs);
    navigate(Screen.allHubs);
  }

  return (
    <View>
      <ListTitleWithMore
        text={translate('screen_explore.top_hubs')}
        onMorePress={onAllHubsPress}
        style={styles.title}
      />
      <ScrollView
        horizontal
        testID="Hubs scroll view"
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.chips}
      >
        {hubs.map((hub, index) => (
          <Hub key={hub.id} hub={hub} onPress={openHub} testID={index ? undefined : 'Hubs scroll view hub'} />
        ))}
      </ScrollView>
    </View>
  );
}

/**
 * One chip. If `getHubIcon` doesn't know the icon's key, the disc is left out and the label gets a
 * start margin of 18 instead of 10. Only the first chip in the row receives a `testID`.
 */
function Hub({ hub, onPress, testID }: { hub: HubListItem; onPress: (hub: HubListItem) => void; testID?: string }) {
  const icon = getHubIcon(hub.icon);
  return (
    <CommonTouchable testID={testID} activeOpacity={0.9} onPress={() => onPress(hub)} style={styles.chip}>
      {icon && <HubIcon icon={icon === 'ic_hub_video_game_tv' ? 'ic_hub_video_game_tv_2' : icon} />}
      <AppText
        font="f15w400vf"
        oldColor="text900"
        numberOfLines={1}
        style={[styles.label, !icon && styles.withoutIcon]}
      >
        {getHubTitle(hub)}
      </AppText>
    </CommonTouchable>
  );
}

/**
 * The chip's height of 48 equals the default size of `HubIcon`, so the disc fills the rounded
 * start of the chip. The radius of 24 is half of that height.
 */
const styles = StyleSheet.create({
  title: { marginBottom: 16, paddingHorizontal: layout.baseMarginFromEdges },
  chips: { gap: 8, paddingHorizontal: layout.baseMarginFromEdges },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    height: 48,
    paddingEnd: 12,
    overflow: 'hidden',
    borderRadius: 24,
    backgroundColor: brandColors.backgroundHighlight,
  },
  label: { marginStart: 10, marginEnd: 6, fontSize: 14, lineHeight: 20 },
  withoutIcon: { marginStart: 18 },
});
