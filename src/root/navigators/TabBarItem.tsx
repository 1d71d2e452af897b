import { memo } from 'react';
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

interface Props {
  routeName: TabName;
  label: string;
  icon: AssetIconName;
  testID: string;
  isCurrentTab: boolean;
  /** Whether to show a badge, because the user has never opened this tab. */
  isNew: boolean;
  hasNotifications: boolean;
  /** Picture of the user, which replaces the icon. */
  avatarUri: string | null;
  onChangeTab: (routeName: TabName) => void;
}

/** Horizontal offset of the badge in px. The maximum keeps it close to the icon in a wide window. */
const badgeOffset = Math.min(0.16 * (layout.fullScreenWidth / tabNames.length), 14);

/** Dot that marks new activity. It doesn't show a count. */
const NotificationCount = () => <View style={styles.dot} />;

/** Button of a tab. It's memoized because the navigator renders the tab bar several times for each tap. */
export const TabBarItem = memo(function TabBarItem(props: Props) {
  const { routeName, label, icon, testID, isCurrentTab, isNew, hasNotifications, avatarUri, onChangeTab } = props;
  const { bottom } = useAppSafeArea();
  return (
    <CommonTouchable
      role="tab"
      aria-selected={isCurrentTab}
      testID={testID}
      onPress={() => onChangeTab(routeName)}
      style={[styles.tab, { marginBottom: 0.8 * bottom }]}
    >
      <View>
        {avatarUri ? (
          <Image source={{ uri: avatarUri }} style={styles.avatar} />
        ) : (
          <AssetIcon type={icon} tint={isCurrentTab ? undefined : brandColors.contentSecondary} />
        )}
        {isNew && <Badge translateX={badgeOffset} translateY={-6} />}
        {hasNotifications && <NotificationCount />}
      </View>
      <AppText
        font="f10w500"
        brandColor={isCurrentTab ? 'contentPrimary' : 'contentSecondary'}
        numberOfLines={1}
        rawText={label}
        style={styles.label}
      />
    </CommonTouchable>
  );
});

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
