/*
 * Draws the tab bar and switches tabs. It takes the current tab from the navigator's state, the
 * notification count and the user from the store, and the flag for the badge on the Courses tab
 * from marketingStorage. A tap on a TabBarItem comes back through onChangeTab, which reports it
 * and navigates; the new state then renders the bar again. The measured height goes to the
 * navigator through the layout callback.
 */
import { useCallback, useContext, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { type BottomTabBarProps, TabBarLayoutCallbackContext } from '@react-navigation/bottom-tabs';
import { useKeyboardListener, useWindowDimensions } from '@/core';
import { getActivityNotificationCount } from '@/legacy/activity';
import { translate, type TranslationKey } from '@/locale';
import { fetchActivityNotificationCount } from '@/modules/activity/activityCountThunks';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { tabNavigators as tabs } from '@/modules/navigation/screenNames';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { store, useValues } from '@/store';
import { type AssetIconName, colors, layout, styleConstants } from '@/ui';
import { TabBarItem } from './TabBarItem';
import { type TabName, tabNames } from './tabNames';

/**
 * The Record type makes the compiler demand an entry for each tab, but the order on screen comes
 * from tabNames. Labels are keys here and are translated during rendering.
 */
const buttons: Record<TabName, { label: TranslationKey; icon: AssetIconName; testID: string }> = {
  [tabs.browse]: { label: 'bottom_bar.scores_tab', icon: 'ic_tab_scores', testID: 'Tab bar explore' },
  [tabs.learn]: { label: 'bottom_bar.courses_tab', icon: 'ic_tab_courses', testID: 'Tab bar courses' },
  [tabs.ebooks]: { label: 'bottom_bar.books_tab', icon: 'ic_tab_books', testID: 'Tab bar ebooks' },
  [tabs.library]: { label: 'bottom_bar.library_tab', icon: 'ic_tab_library', testID: 'Tab bar library' },
  [tabs.profile]: { label: 'bottom_bar.profile_tab', icon: 'ic_tab_profile', testID: 'Tab bar profile' },
};

/** Whether the tab bar has to be hidden. On a phone in landscape, it would cover the text field above the keyboard. */
function useShouldHideTabBar() {
  const { isKeyboardVisible } = useKeyboardListener();
  const { height } = useWindowDimensions();
  // With the keyboard open, a height of 240 hides the bar and 250 doesn't. Without the keyboard,
  // the bar stays at any height.
  return isKeyboardVisible && height < 250;
}

export function TabBarComponent({ state, navigation }: BottomTabBarProps) {
  // The values come in the order of the getters, so both lists have to change together.
  const [activityCount, user, isAuthorized] = useValues([
    getActivityNotificationCount,
    authStoreChunk.props.getUser,
    getIsAuthorized,
  ]);
  const onTabBarLayout = useContext(TabBarLayoutCallbackContext);
  const isHidden = useShouldHideTabBar();

  // Runs on mount and again when isAuthorized changes. void drops the result of dispatch, since
  // React takes an effect's return value for a cleanup function.
  useEffect(() => void store.dispatch(fetchActivityNotificationCount()), [isAuthorized]);
  useEffect(() => {
    // The two lists match by position: tab1 belongs to the first name in tabNames, tab5 to the
    // last.
    reportEvent(AnalyticsEvents.NAVIGATION_BAR_ELEMENT_SHOW, {
      'params.keys': tabNames.map((_, index) => `tab${index + 1}`),
      'params.string_values': tabNames,
    });
  }, []);

  // Keeps its identity while navigation does. A new function on each render would defeat the memo
  // of TabBarItem.
  const onChangeTab = useCallback(
    (routeName: TabName) => {
      reportEvent(AnalyticsEvents.NAVIGATION_BAR_ELEMENT_CLICK, { ui: routeName });
      // Set before navigating, because the bar reads the flag while it renders, and the render
      // caused by the tab change is what removes the badge.
      if (routeName === tabs.learn) marketingStorage.set('tabCourses', true);
      navigation.navigate(routeName);
    },
    [navigation],
  );

  return (
    <View
      style={[styles.container, isHidden && styles.hidden]}
      onLayout={({ nativeEvent: { layout: frame } }) => {
        // The height is also 0 while a screen covers the tabs. Don't render all of them again for that.
        if (frame.height || isHidden) onTabBarLayout?.(frame);
      }}
    >
      <View style={styles.bar} role="tablist">
        {tabNames.map((name) => (
          <TabBarItem
            key={name}
            routeName={name}
            {...buttons[name]}
            label={translate(buttons[name].label)}
            isCurrentTab={name === state.routes[state.index]?.name}
            isNew={name === tabs.learn && !marketingStorage.get('tabCourses')}
            hasNotifications={name === tabs.library && activityCount > 0}
            avatarUri={name === tabs.profile && isAuthorized ? user.avatar : null}
            onChangeTab={onChangeTab}
          />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  container: {
    alignItems: 'center',
    borderTopWidth: 1,
    borderColor: styleConstants.COLOR_SILVER,
    backgroundColor: colors.white,
  },
  hidden: { display: 'none' },
  bar: { flexDirection: 'row', width: '100%', maxWidth: layout.maxTabletWidth },
});
