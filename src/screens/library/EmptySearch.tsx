/*
 * Messages for a library search without results. Online there is just the text, while offline a
 * button to the songbook is added.
 */
import { StyleSheet, View } from 'react-native';
import { getIsOffline } from '@/core';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { useValues } from '@/store';
import { AppText, images, layout, SecondaryButton } from '@/ui';

export const NoMatches = () => (
  <View style={styles.block}>
    <AppText localized="search.empty" textAlign="center" style={styles.text} />
  </View>
);

/** Without a network the catalogue hasn't been searched; a file of the user's own can still be opened. */
export function EmptyLibrarySearch() {
  const [isOffline] = useValues([getIsOffline]);
  // Online, the catalogue could be searched, so an empty result is final and needs no way out.
  if (!isOffline) return <NoMatches />;
  return (
    <View style={styles.block}>
      <AppText localized="search.empty_offline" textAlign="center" style={styles.text} />
      <SecondaryButton
        text="Upload now"
        icon={images.plusMd}
        onPress={() => NavigationService.navigate(Screen.songBook)}
      />
    </View>
  );
}

/**
 * Both messages share these styles, so the text keeps its place when the network comes or goes.
 */
const styles = StyleSheet.create({
  block: { alignItems: 'center', gap: 20, paddingTop: 36, paddingHorizontal: layout.baseMarginFromEdges },
  text: { fontSize: 16, lineHeight: 20 },
});
