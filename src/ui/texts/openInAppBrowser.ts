import { InAppBrowser } from '@platform';
import { colors } from '../tokens/colors';

const defaultOptions = {
  animated: true,
  modalPresentationStyle: 'fullScreen',
  modalTransitionStyle: 'coverVertical',
  preferredBarTintColor: colors.blue800,
  preferredControlTintColor: 'white',
  toolbarColor: colors.blue800,
  secondaryToolbarColor: 'black',
  navigationBarColor: 'black',
  navigationBarDividerColor: 'white',
  dismissButtonStyle: 'cancel',
  showTitle: true,
  readerMode: false,
  enableBarCollapsing: false,
  enableUrlBarHiding: true,
  enableDefaultShare: true,
  forceCloseOnRedirection: false,
  animations: {
    startEnter: 'slide_in_right',
    startExit: 'slide_out_left',
    endEnter: 'slide_in_left',
    endExit: 'slide_out_right',
  },
};

/** Opens a web page in the phone's in-app browser, in the app's colors. If the app runs in a browser, opens a tab. */
export const openInAppBrowser = (url: string, options?: Partial<typeof defaultOptions>) =>
  InAppBrowser.open(url, { ...defaultOptions, ...options });
