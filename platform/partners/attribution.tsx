import { createRecordedMethod, createRecordedInterface } from '../deviceHooks';
import { Dialog, openDialog } from '../dialogs/dialog';
import { createListeners } from '../listeners';
import { startParameters } from '../startParameters';
import { getOrCreateDeviceValue } from '../storage/storage';
import { getDeviceText } from '../texts';

export interface DeepLinkResult {
  deepLinkStatus: 'FOUND' | 'NOT_FOUND' | 'ERROR';
  isDeferred: boolean;
  data: { deep_link_value?: string; deep_link_sub1?: string };
}

interface ConversionReport {
  data: Record<string, unknown>;
}

type SuccessCallback = (result?: unknown) => void;
type ErrorCallback = (error: Error) => void;

const conversionListeners = createListeners<[ConversionReport]>();
const deepLinkListeners = createListeners<[DeepLinkResult]>();

export const emitConversion = (data: Record<string, unknown>) => conversionListeners.emit({ data });

export function emitDeepLink({
  value,
  sub1,
  deferred = false,
  status = 'FOUND',
}: {
  value?: string;
  sub1?: string;
  deferred?: boolean;
  status?: DeepLinkResult['deepLinkStatus'];
}) {
  deepLinkListeners.emit({
    deepLinkStatus: status,
    isDeferred: deferred,
    data: { deep_link_value: value, deep_link_sub1: sub1 },
  });
}

/** Link that led to the installation. It's reported once, when the first listener is added. */
let deferredLink = startParameters.deferred;

const callErrorCallback = (error: Error, ...args: unknown[]) => (args.at(-1) as ErrorCallback)(error);

/** Stand-in for the attribution service. Its methods call back asynchronously, and the app waits for some of them. */
export const AppsFlyer = {
  initSdk: createRecordedMethod(
    'AppsFlyer.initSdk',
    (_options: object, onSuccess: SuccessCallback, _onError: ErrorCallback) =>
      queueMicrotask(() => {
        onSuccess('ok');
        emitConversion(startParameters.conversion ?? { af_status: 'Organic' });
      }),
    callErrorCallback,
  ),
  getAppsFlyerUID: createRecordedMethod(
    'AppsFlyer.getAppsFlyerUID',
    (callback: (error: Error | null, id?: string) => void) =>
      queueMicrotask(() =>
        callback(
          null,
          getOrCreateDeviceValue('attributionId', () => crypto.randomUUID()),
        ),
      ),
    (error, callback) => callback(error),
  ),
  ...createRecordedInterface('AppsFlyer', {
    setCustomerUserId: (_id: string, onSuccess: SuccessCallback) => queueMicrotask(onSuccess),
    updateServerUninstallToken: (_token: string, onSuccess: SuccessCallback) => queueMicrotask(onSuccess),
  }),
  logEvent: createRecordedMethod(
    'AppsFlyer.logEvent',
    (_name: string, _values: object, onSuccess?: SuccessCallback, _onError?: ErrorCallback) =>
      queueMicrotask(() => onSuccess?.('ok')),
    (error, _name, _values, _onSuccess, onError) => onError?.(error),
  ),
  /** Returns a function that removes the listener, like `onDeepLink`. */
  onInstallConversionData: conversionListeners.add,
  onDeepLink(listener: (result: DeepLinkResult) => void) {
    if (deferredLink) {
      const [value, sub1] = deferredLink.split(':');
      deferredLink = undefined;
      queueMicrotask(() => emitDeepLink({ value, sub1, deferred: true }));
    }
    return deepLinkListeners.add(listener);
  },
  /** Reports the target of the link that opened the app to the listeners of `onDeepLink`, if the link has one. */
  performOnAppAttribution: createRecordedMethod(
    'AppsFlyer.performOnAppAttribution',
    (url: string, onSuccess: SuccessCallback, _onError: ErrorCallback) => {
      const query = new URLSearchParams(url.split('?')[1]);
      const value = query.get('deep_link_value');
      queueMicrotask(() => {
        onSuccess('ok');
        if (value) emitDeepLink({ value, sub1: query.get('deep_link_sub1') ?? undefined });
      });
    },
    callErrorCallback,
  ),
};

export const getAdvertisingInfo = createRecordedMethod('getAdvertisingInfo', () =>
  Promise.resolve({ id: '', isAdTrackingLimited: true }),
);

type TrackingPermission = 'unavailable' | 'authorized' | 'denied';

export const requestTrackingPermission = createRecordedMethod(
  'requestTrackingPermission',
  async (): Promise<TrackingPermission> => {
    if (startParameters.platform === 'android') return 'unavailable';
    return openDialog<TrackingPermission>((close) => (
      <Dialog kind="tracking" role="alertdialog" label={getDeviceText('device.tracking_title')}>
        <h2>{getDeviceText('device.tracking_question')}</h2>
        <div className="device-buttons device-stacked">
          <button type="button" data-testid="device-tracking-denied" onClick={() => close('denied')}>
            {getDeviceText('device.tracking_refuse')}
          </button>
          <button type="button" data-testid="device-tracking-authorized" onClick={() => close('authorized')}>
            {getDeviceText('device.allow')}
          </button>
        </div>
      </Dialog>
    ));
  },
);
