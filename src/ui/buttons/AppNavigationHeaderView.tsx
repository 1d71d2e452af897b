/*
 * Lays out the bar at the top of a screen as a row with an optional back button, the title or the
 * logo, and a block on the right. The bar reaches up behind the status bar, and the safe area's
 * top inset keeps its content below it.
 */
import { memo, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { layout } from '../layout/layout';
import { useAppSafeArea } from '../layout/safeArea';
import { brandColors } from '../tokens/brandColors';
import { AppIcon } from './AppIcon';
import { NavigationIconButton } from './NavigationIconButton';

interface Props {
  goBack?: () => void;
  title?: string;
  /** Whether to show the app's logo instead of the title. */
  showAppLogo?: boolean;
  /**
   * Called whenever the header renders. The header is memoized, so a function created anew by the
   * parent makes it render again.
   */
  rightBlock?: () => ReactNode;
  testID?: string;
}

/**
 * The title takes up the free width and so pushes the right block to the edge. The logo doesn't
 * grow. The view on the right is there even when empty, so a logo beside a back button sits
 * between the two rather than at the far end.
 */
export const AppNavigationHeaderView = memo(function AppNavigationHeaderView({
  goBack,
  title,
  showAppLogo,
  rightBlock,
  testID,
}: Props) {
  // The inset is added to both the height and the padding, which leaves 56 for the content. With
  // an inset of 44, the bar is 100 high and its content starts at 44.
  const { top } = useAppSafeArea();
  return (
    <View testID={testID} style={[styles.header, { height: 56 + top, paddingTop: top }]}>
      {goBack && <NavigationIconButton source="iosBackIcon" onPress={goBack} styles={styles.back} />}
      {!!title && !showAppLogo && (
        <Text role="heading" numberOfLines={2} style={styles.title}>
          {title}
        </Text>
      )}
      {showAppLogo && <AppIcon icon="vellora2" resizeMode="contain" style={styles.logo} />}
      <View style={styles.right}>{rightBlock?.()}</View>
    </View>
  );
});

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: layout.baseMarginFromEdges,
    backgroundColor: brandColors.backgroundDefault,
  },
  // Aligns the arrow itself, not the larger button around it, with the content below.
  back: { marginStart: -10, marginEnd: 12 },
  title: { flex: 1, fontSize: 20, lineHeight: 24, fontWeight: '500', color: brandColors.contentPrimary },
  logo: { flexShrink: 1, width: 145, height: 28 },
  right: { flexDirection: 'row', gap: 8, marginStart: 8 },
});
