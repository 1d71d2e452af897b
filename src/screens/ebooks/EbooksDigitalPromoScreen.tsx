/*
 * Lays out a full-page poster with two logos in a header, two overlapping pictures in the middle
 * and a button at the bottom. The button leaves the poster by going back.
 */
import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { AppIcon, AssetIcon, brandColors, layout, useAppSafeArea } from '@/ui';
import { DigitalEbookDetailsButton } from './shared/DigitalEbookDetailsButton';

/**
 * Shared by both logos, so that they keep the same size and color.
 */
const logoProps = { width: 32, height: 32, tint: brandColors.contentOnColor };

/** Poster that advertises the songbooks. No screen opens it today. */
export default function EbooksDigitalPromoScreen() {
  const { goBack } = useAppNavigation();
  // The insets are added to the fixed padding: a top inset of 47 gives a padding of 63.
  const { top, bottom } = useAppSafeArea({ bottom: 16 });
  return (
    <View style={[styles.page, { paddingTop: top + 16, paddingBottom: bottom + 20 }]}>
      <View style={styles.header}>
        <AssetIcon type="ic_logo" {...logoProps} />
        <AssetIcon type="vo_reri_dividur" {...logoProps} />
      </View>
      <View style={styles.illustration}>
        <AppIcon icon="ebooksWave" resizeMode="stretch" style={[styles.picture, { height: 669 }]} />
        <AppIcon icon="ebooksBooks" resizeMode="contain" style={[styles.picture, { height: 428 }]} />
      </View>
      <DigitalEbookDetailsButton type="secondary" title="ebooks.learn_more" onPress={goBack} style={styles.button} />
    </View>
  );
}

/**
 * The pictures are pinned to the bottom of `illustration` and can be taller than it. They then
 * grow upwards behind the header, which `zIndex` keeps in front, and the page cuts off what sticks
 * out.
 */
const styles = StyleSheet.create({
  page: { flex: 1, overflow: 'hidden', backgroundColor: brandColors.ebooks },
  header: {
    zIndex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    height: 56,
    marginHorizontal: layout.baseMarginFromEdges,
    borderBottomWidth: 1,
    borderBottomColor: brandColors.contentOnColor,
  },
  illustration: { flex: 1 },
  picture: { position: 'absolute', right: 0, bottom: 0, width: '100%' },
  button: { marginTop: 16, marginHorizontal: 16 },
});
