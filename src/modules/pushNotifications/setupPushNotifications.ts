/*
 * Connects the platform's notification callbacks to the push thunks: tokens go to onRegister, taps
 * to onNotificationClick, other foreground messages to onForegroundNotification, and background
 * ones to a headless task that the caller registers separately.
 */
import { AppRegistry } from 'react-native';
import { PushNotification } from '@platform';
import { store } from '@/store';
import { parsePushMessage } from './pushMessage';
import { pushNotificationsThunks } from './pushNotificationsThunks';

export { pushNotificationChannel } from './pushNotificationService';

const { onRegister, onBackgroundNotification, onForegroundNotification, onNotificationClick } = pushNotificationsThunks;

const registerToken = (token: string | null) => void store.dispatch(onRegister(token));
const handleClick = (notification: object) => void store.dispatch(onNotificationClick(parsePushMessage(notification)));

/** Sets up the handlers of push notifications. Called once, at launch. */
export function setupPushNotifications() {
  PushNotification.configure({
    onRegister: registerToken,
    onNotification(notification) {
      if (notification.userInteraction) handleClick(notification);
      else void store.dispatch(onForegroundNotification(parsePushMessage(notification)));
    },
    popInitialNotification: true,
    requestPermissions: false,
  });
  // Without a token, onRegister asks FCM for one on Android; elsewhere it continues with an empty
  // one, which sendToken ignores.
  registerToken(null);
  PushNotification.createChannel({ channelId: 'Bloomreach', channelName: 'Bloomreach' });
  // The argument is empty unless a notification opened the app, hence the check.
  PushNotification.popInitialNotification((notification) => notification && handleClick(notification));

  return {
    /** Registers the task that reports pushes while the app is in the background or not running. */
    backgroundPushDelivery: () =>
      AppRegistry.registerHeadlessTask('MessagingHeadlessTask', () => async (notification: object) => {
        // The headless task lasts until this promise settles, so the report is made before it
        // ends.
        await store.dispatch(onBackgroundNotification(parsePushMessage(notification)));
      }),
  };
}
