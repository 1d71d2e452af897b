import { askPermission, getPermissionState } from '../device/permissions';
import { createRecordedMethod, createRecordedInterface } from '../deviceHooks';
import { createRandomId } from '../ids';
import { createListeners } from '../listeners';
import { runHeadlessTask } from '../reactNative/appRegistry';
import { startParameters } from '../startParameters';
import { deviceStorage, getOrCreateDeviceValue } from '../storage/storage';
import {
  cancelNotification,
  getScheduledNotifications,
  onLocalNotificationTap,
  scheduleNotification,
} from './localNotifications';

/** A push notification as it was sent. */
interface PushPayload {
  id?: string;
  title?: string;
  message?: string;
  data?: Record<string, unknown>;
}

/** A push or local notification as the app receives it, when it arrives or when it's tapped. */
interface ReceivedNotification {
  id: string;
  title: string;
  message: string;
  /** Custom data. The messaging service turns `attributes` into a JSON string. */
  data: Record<string, unknown>;
  foreground: boolean;
  /** Whether the user has tapped the notification. */
  userInteraction: boolean;
}

interface PushOptions {
  onRegister?: (token: string) => void;
  onNotification?: (notification: ReceivedNotification) => void;
  /**
   * Has no effect. Only the method of the same name reports the notification that launched the app, so that it isn't
   * reported twice.
   */
  popInitialNotification?: boolean;
  requestPermissions?: boolean;
}

function toNotification(
  { id = '', title = '', message = '', data = {} }: PushPayload,
  state: 'foreground' | 'background' | 'tapped',
) {
  const { attributes, ...rest } = data;
  const attributesText = typeof attributes === 'object' ? JSON.stringify(attributes) : attributes;
  return {
    id: String(id),
    title,
    message,
    data: attributes === undefined ? rest : { ...rest, attributes: attributesText },
    foreground: state === 'foreground',
    userInteraction: state === 'tapped',
  } satisfies ReceivedNotification;
}

let options: PushOptions = {};
let initialPayload = startParameters.push as PushPayload | undefined;
const tapListeners =
  createListeners<[message: { notification: { title: string; body: string }; data: ReceivedNotification['data'] }]>();

const getToken = () => getOrCreateDeviceValue('pushToken', createRandomId);

onLocalNotificationTap(({ userInfo, ...notification }) =>
  options.onNotification?.({ ...notification, data: userInfo, foreground: true, userInteraction: true }),
);

/** Lets tests deliver and tap push notifications, and change the push token. */
export const pushTestControls = {
  async deliver(payload: PushPayload, state: 'foreground' | 'background') {
    const notification = toNotification(payload, state);
    if (state === 'background') await runHeadlessTask('MessagingHeadlessTask', notification);
    else options.onNotification?.(notification);
  },
  tap(payload: PushPayload) {
    const notification = toNotification(payload, 'tapped');
    const { title, message, data } = notification;
    tapListeners.emit({ notification: { title, body: message }, data });
    options.onNotification?.(notification);
  },
  token(token: string) {
    deviceStorage.set('pushToken', token);
    options.onRegister?.(token);
  },
};

export const PushNotification = createRecordedInterface('PushNotification', {
  configure(newOptions: PushOptions) {
    options = newOptions;
    if (newOptions.requestPermissions) void askPermission('notifications');
    queueMicrotask(() => newOptions.onRegister?.(getToken()));
  },
  createChannel: (_channel: { channelId: string; channelName: string }, callback?: (created: boolean) => void) =>
    callback?.(true),
  /** Calls back with the notification whose tap launched the app, or with null. Later calls always get null. */
  popInitialNotification(callback: (notification: ReceivedNotification | null) => void) {
    callback(initialPayload ? toNotification(initialPayload, 'tapped') : null);
    initialPayload = undefined;
  },
  checkPermissions: (callback: (permissions: { alert: boolean }) => void) =>
    void getPermissionState('notifications').then((state) => callback({ alert: state === 'granted' })),
  requestPermissions: async () => ({ alert: (await askPermission('notifications')) === 'granted' }),
  localNotificationSchedule: scheduleNotification,
  getScheduledLocalNotifications: (callback: (list: ReturnType<typeof getScheduledNotifications>) => void) =>
    callback(getScheduledNotifications()),
  cancelLocalNotification: cancelNotification,
});

const authorizationByState = { granted: 1, prompt: -1, denied: 0 } as const;

const messaging = {
  getToken: createRecordedMethod('fcm.getToken', async () => getToken()),
  getAPNSToken: createRecordedMethod('fcm.getAPNSToken', async () =>
    startParameters.platform === 'ios' ? getToken() : null,
  ),
  /** Resolves to 1 if notifications are allowed, 0 if they are denied, and -1 if the user hasn't been asked yet. */
  hasPermission: createRecordedMethod(
    'fcm.hasPermission',
    async () => authorizationByState[await getPermissionState('notifications')],
  ),
  /** Adds a listener for taps on push notifications. Returns a cleanup function. */
  onNotificationOpenedApp: tapListeners.add,
};

/** Returns the client of the push messaging service. */
export const fcm = () => messaging;
