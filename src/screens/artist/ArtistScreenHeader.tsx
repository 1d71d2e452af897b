/*
 * Draws a bar with a back button, a title cut to one line and an info button. The title prop is a
 * translation key that also selects the info button's label. Going back is handled here, while the
 * caller decides what showInfo opens.
 */
import { Image, StyleSheet, Text, View } from 'react-native';
import { platform } from '@/core';
import { translate } from '@/locale';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { colors, images, layout, styleConstants, TouchableElement, useSafeAreaInsets } from '@/ui';

interface Props {
  title: 'artist' | 'artists.composition';
  showInfo: () => void;
}

/** Header of the artist and composition screens. */
export function ArtistScreenHeader({ title, showInfo }: Props) {
  const { top } = useSafeAreaInsets();
  const infoLabel = translate(title === 'artist' ? 'artists.artist_info' : 'artists.composition_info');
  // The top inset goes into both height and padding, because React Native counts padding as part
  // of the height. With an inset of 47 the bar is 103 high and its content keeps 56.
  return (
    <View style={[styles.bar, { height: 56 + top, paddingTop: top }]}>
      <TouchableElement aria-label={translate('actions.back')} onPress={NavigationService.goBack} style={styles.button}>
        <Image source={images.iosBackIcon} resizeMode="contain" tintColor={colors.white} style={styles.icon} />
      </TouchableElement>
      <Text role="heading" numberOfLines={1} style={styles.title}>
        {translate(title)}
      </Text>
      <TouchableElement aria-label={infoLabel} onPress={showInfo} style={styles.button}>
        <Image source={images.iconInfo} resizeMode="contain" tintColor={colors.white} style={styles.icon} />
      </TouchableElement>
    </View>
  );
}

/**
 * Makes the touch area 24 + 2 * 10 = 44 wide. The bar's own padding is reduced by the same amount,
 * so on a phone the back icon still starts 16 from the edge.
 */
const touchPadding = 10;
const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingStart: (platform.isTablet ? layout.baseMarginFromEdges : 16) - touchPadding,
    paddingEnd: layout.baseMarginFromEdges - touchPadding,
    backgroundColor: styleConstants.COLOR_LINK,
  },
  button: { padding: touchPadding },
  icon: { width: 24, height: 24 },
  title: { flex: 1, marginStart: 2, fontSize: 20, fontWeight: '500', color: colors.white },
});
