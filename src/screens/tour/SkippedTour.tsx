import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { marketingStoreChunk, tourId } from '@/modules/marketing/marketingStoreChunk';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { globalStorage, useActions } from '@/store';
import { brandColors } from '@/ui';

/** The tours aren't built yet: whoever is sent on one has finished it at once. */
export function SkippedTour() {
  const navigation = useAppNavigation();
  const { setTourUpdateId } = useActions(marketingStoreChunk.actions);
  useEffect(() => {
    marketingStorage.set('tourInstallshown', true);
    globalStorage.set('isDeepLinkEnabled', true);
    setTourUpdateId(tourId);
    navigation.replace(Screen.app);
  }, [navigation, setTourUpdateId]);
  return <View style={styles.splash} />;
}

const styles = StyleSheet.create({ splash: { flex: 1, backgroundColor: brandColors.splash } });
