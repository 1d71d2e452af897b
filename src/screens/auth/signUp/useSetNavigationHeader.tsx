/*
 * Pushes one fixed set of header options to the navigator when the calling screen mounts,
 * including a back button drawn with the app's own icon.
 */
import { useLayoutEffect } from 'react';
import { StyleSheet } from 'react-native';
import { translate } from '@/locale';
import { useNavigation } from '@/modules/navigation/navigationHooks';
import { AppIcon, colors, CommonTouchable } from '@/ui';

/** Sets the header of a sign-up screen. Later changes of `title` have no effect. */
export function useSetNavigationHeader(title: string) {
  const navigation = useNavigation();
  // A layout effect runs before the first paint, so the default header doesn't flash. The empty
  // dependency list keeps the title and `goBack` of the first render.
  useLayoutEffect(() => {
    navigation.setOptions({
      title,
      headerShadowVisible: false,
      headerStyle: { backgroundColor: colors.white },
      headerTitleStyle: styles.title,
      headerLeft: () => (
        <CommonTouchable
          aria-label={translate('actions.back')}
          hitSlop={12}
          onPress={navigation.goBack}
          style={styles.back}
        >
          <AppIcon icon="iosBackIcon" tint="text900" style={styles.icon} />
        </CommonTouchable>
      ),
    });
    // oxlint-disable-next-line react/exhaustive-deps
  }, []);
}

const styles = StyleSheet.create({
  title: { fontFamily: 'System', fontSize: 16, fontWeight: '500', color: colors.text900 },
  back: { marginHorizontal: 16 },
  icon: { width: 20, height: 20 },
});
