import { askPermission, getPermissionState } from '../device/permissions';
import { recordedMethod, recordedInterface } from '../deviceHooks';
import { randomId } from '../ids';
import { createListeners } from '../listeners';
import { runHeadlessTask } from '../reactNative/appRegistry';
import { startParameters } from '../startParameters';
import { deviceStorage, getOrCreateDeviceValue } from '../storage/storage';
import {
  cancelNotification,
  getScheduledNotifications,
  type LocalNotification,
  onLocalNotificationTap,
  scheduleNotification,
} from './localNotifications';

/** A push as the sender writes it. */
interface PushPayload {
  id?: string;
  title?: string;
  message?: string;
  data?: Record<string, unknown>;
}

/** What the app gets: a push or a local notification, tapped or just arrived. */
interface ReceivedNotification {
  id: string;
  title: string;
  message: string;
  /** On the way through the messaging service `attributes` become JSON text. */
  data: Record<string, unknown>;
  foreground: boolean;
  /** Whether the user tapped it. */
  userInteraction: boolean;
}

interface PushOptions {
  onRegister?: (token: string) => void;
  onNotification?: (notification: ReceivedNotification) => void;
  /** The launching notification is given to the explicit call alone, so that one tap counts once. */
  popInitialNotification?: boolean;
  requestPermissions?: boolean;
}

function receive(
  { id = '', title = '', message = '', data = {} }: PushPayload,
  state: 'foreground' | 'background' | 'tapped',
) {
  const { attributes, ...rest } = data;
  const asText = typeof attributes === 'object' ? JSON.stringify(attributes) : attributes;
  return {
    id: String(id),
    title,
    message,
    data: attributes === undefined ? rest : { ...rest, attributes: asText },
    foreground: state === 'foreground',
    userInteraction: state === 'tapped',
  } satisfies ReceivedNotification;
}

let options: PushOptions = {};
let launching = startParameters.push as PushPayload | undefined;
const opened =
  createListeners<[message: { notification: { title: string; body: string }; data: ReceivedNotification['data'] }]>();

const getToken = () => getOrCreateDeviceValue('pushToken', randomId);

onLocalNotificationTap(({ userInfo, ...notification }) =>
  options.onNotification?.({ ...notification, data: userInfo, foreground: true, userInteraction: true }),
);

/** What only the messaging service and the user's finger can do. */
export const pushControls = {
  async deliver(payload: PushPayload, state: 'foreground' | 'background') {
    const notification = receive(payload, state);
    if (state === 'background') await runHeadlessTask('MessagingHeadlessTask', notification);
    else options.onNotification?.(notification);
  },
  tap(payload: PushPayload) {
    const notification = receive(payload, 'tapped');
    const { title, message, data } = notification;
    opened.emit({ notification: { title, body: message }, data });
    options.onNotification?.(notification);
  },
  token(token: string) {
    deviceStorage.set('pushToken', token);
    options.onRegister?.(token);
  },
};

export const PushNotification = recordedInterface('PushNotification', {
  configure(given: PushOptions) {
    options = given;
    if (given.requestPermissions) void askPermission('notifications');
    queueMicrotask(() => given.onRegister?.(getToken()));
  },
  createChannel: (_channel: { channelId: string; channelName: string }, callback?: (created: boolean) => void) =>
    callback?.(true),
  /** The notification whose tap launched the app, once. */
  popInitialNotification(callback: (notification: ReceivedNotification | null) => void) {
    callback(launching ? receive(launching, 'tapped') : null);
    launching = undefined;
  },
  checkPermissions: (callback: (permissions: { alert: boolean }) => void) =>
    void getPermissionState('notifications').then((state) => callback({ alert: state === 'granted' })),
  requestPermissions: async () => ({ alert: (await askPermission('notifications')) === 'granted' }),
  localNotificationSchedule: (notification: LocalNotification) => scheduleNotification(notification),
  getScheduledLocalNotifications: (callback: (list: ReturnType<typeof getScheduledNotifications>) => void) =>
    callback(getScheduledNotifications()),
  cancelLocalNotification: (id: string) => cancelNotification(id),
});

const authorisation = { granted: 1, prompt: -1, denied: 0 } as const;

const messaging = {
  getToken: recordedMethod('fcm.getToken', async () => getToken()),
  getAPNSToken: recordedMethod('fcm.getAPNSToken', async () =>
    startParameters.platform === 'ios' ? getToken() : null,
  ),
  /** 1 allowed, 0 refused, -1 not asked yet. */
  hasPermission: recordedMethod(
    'fcm.hasPermission',
    async () => authorisation[await getPermissionState('notifications')],
  ),
  /** Gives back what ends it. */
  onNotificationOpenedApp: opened.add,
};

/** The messaging service. */
export const fcm = () => messaging;
