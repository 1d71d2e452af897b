import { Image, StyleSheet, View } from 'react-native';
import {
  AppText,
  AssetIcon,
  type AssetIconName,
  Badge,
  brandColors,
  CommonTouchable,
  layout,
  styleConstants,
  useAppSafeArea,
} from '@/ui';
import { type TabName, tabNames } from './tabNames';

export interface TabBarRoute {
  routeName: TabName;
  label: string;
  icon: AssetIconName;
  testID: string;
}

interface Props {
  route: TabBarRoute;
  isCurrentTab: boolean;
  /** The user hasn't been there yet. */
  isNew: boolean;
  hasNotifications: boolean;
  /** Shown in place of the icon. */
  avatarUri: string | null;
  onChangeTab: (routeName: string) => void;
}

/** On a wide window the dot would else leave its icon. */
const badgeOffset = Math.min(0.16 * (layout.fullScreenWidth / tabNames.length), 14);

/** Something has happened since the user last looked. */
const NotificationCount = () => <View style={styles.dot} />;

export function TabBarItem({ route, isCurrentTab, isNew, hasNotifications, avatarUri, onChangeTab }: Props) {
  const { bottom } = useAppSafeArea();
  return (
    <CommonTouchable
      role="tab"
      aria-selected={isCurrentTab}
      testID={route.testID}
      onPress={() => onChangeTab(route.routeName)}
      style={[styles.tab, { marginBottom: 0.8 * bottom }]}
    >
      <View>
        {avatarUri ? (
          <Image source={{ uri: avatarUri }} style={styles.avatar} />
        ) : (
          <AssetIcon type={route.icon} tint={isCurrentTab ? undefined : brandColors.contentSecondary} />
        )}
        {isNew && <Badge translateX={badgeOffset} translateY={-6} />}
        {hasNotifications && <NotificationCount />}
      </View>
      <AppText
        font="f10w500"
        brandColor={isCurrentTab ? 'contentPrimary' : 'contentSecondary'}
        numberOfLines={1}
        rawText={route.label}
        style={styles.label}
      />
    </CommonTouchable>
  );
}

const styles = StyleSheet.create({
  tab: { flex: 1, height: 52, alignItems: 'center', justifyContent: 'center' },
  avatar: { width: 24, height: 24, borderRadius: 12 },
  label: { marginTop: 2 },
  dot: {
    position: 'absolute',
    top: -2,
    right: -4,
    width: 8,
    height: 8,
    borderRadius: 4,
    borderWidth: 1,
    borderColor: styleConstants.COLOR_NOTIFICATION,
    backgroundColor: styleConstants.COLOR_NOTIFICATION,
  },
});
