/*
 * Builds a screen's header from its props: the logo or a back button, an optional title, and a
 * block of buttons in the fixed order upload, reset, more, bell. Going back runs through
 * `NavigationService`, so the header needs no navigation prop. `TooltipWrapper` gives the upload
 * and "More" buttons the function that they call on a long press.
 */
import { memo } from 'react';
import { StatusBar } from 'react-native';
import { AppNavigationHeaderView, NavigationIconButton } from '@/ui';
import { FileManagerButton } from './headerButtons/FileManagerButton';
import { NotificationButton } from './headerButtons/NotificationButton';
import { ResetButton } from './headerButtons/ResetButton';
import { TooltipWrapper } from './headerButtons/TooltipWrapper';
import { NavigationService } from './NavigationService';

export interface NavHeaderProps {
  /** Shows the logo instead of a back button, as tabs do. */
  tab?: boolean;
  headerTitle?: string;
  /** Shows the button that opens a score file from the device. */
  isSongBook?: boolean;
  /** Shows the "More" button. */
  showMorePopup?: () => void;
  /**
   * Hides the bell. It changes nothing if `onResetPress` is set, since that already removes the
   * bell.
   */
  noNotifications?: boolean;
  /** Shows the reset button in place of the bell. */
  onResetPress?: () => void;
  testID?: string;
}

/**
 * Memoized, so pass stable functions: an inline arrow for `onResetPress` is new on each render of
 * the parent and makes the header render again.
 */
export const NavHeader = memo(function NavHeader(props: NavHeaderProps) {
  // Without any props, the header has a back button and the bell.
  const { tab = false, headerTitle, isSongBook, showMorePopup, noNotifications, onResetPress, testID } = props;
  return (
    <>
      <StatusBar barStyle="dark-content" />
      <AppNavigationHeaderView
        showAppLogo={tab}
        goBack={tab ? undefined : NavigationService.goBack}
        title={headerTitle}
        testID={testID}
        rightBlock={() => (
          <>
            {isSongBook && (
              <TooltipWrapper text="tooltips.upload">
                {(showTooltip) => <FileManagerButton onLongPress={showTooltip} />}
              </TooltipWrapper>
            )}
            {onResetPress && <ResetButton onResetPress={onResetPress} />}
            {showMorePopup && (
              <TooltipWrapper text="tooltips.more">
                {(showTooltip) => (
                  <NavigationIconButton source="moreHorizontal" onPress={showMorePopup} onLongPress={showTooltip} />
                )}
              </TooltipWrapper>
            )}
            {!noNotifications && !onResetPress && <NotificationButton />}
          </>
        )}
      />
    </>
  );
});
