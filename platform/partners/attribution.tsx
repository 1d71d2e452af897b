import { recordedMethod, recordedInterface } from '../deviceHooks';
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

type Done = (result?: unknown) => void;
type Failed = (error: Error) => void;

const conversions = createListeners<[ConversionReport]>();
const deepLinks = createListeners<[DeepLinkResult]>();

export const reportConversion = (data: Record<string, unknown>) => conversions.emit({ data });

export function reportDeepLink({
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
  deepLinks.emit({
    deepLinkStatus: status,
    isDeferred: deferred,
    data: { deep_link_value: value, deep_link_sub1: sub1 },
  });
}

/** The link that led to the installation, told to the first who listens. */
let deferredLink = startParameters.deferred;

const failCallback = (error: Error, ...args: unknown[]) => (args.at(-1) as Failed)(error);

/** Every callback comes, after the call has returned: the next step of the app hangs on it. */
export const AppsFlyer = {
  initSdk: recordedMethod(
    'AppsFlyer.initSdk',
    (_options: object, done: Done, _failed: Failed) =>
      queueMicrotask(() => {
        done('ok');
        reportConversion(startParameters.conversion ?? { af_status: 'Organic' });
      }),
    failCallback,
  ),
  getAppsFlyerUID: recordedMethod(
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
  ...recordedInterface('AppsFlyer', {
    setCustomerUserId: (_id: string, done: Done) => queueMicrotask(done),
    updateServerUninstallToken: (_token: string, done: Done) => queueMicrotask(done),
  }),
  logEvent: recordedMethod(
    'AppsFlyer.logEvent',
    (_name: string, _values: object, done?: Done, _failed?: Failed) => queueMicrotask(() => done?.('ok')),
    (error, _name, _values, _done, failed) => failed?.(error),
  ),
  /** Gives back what ends it, as `onDeepLink` does. */
  onInstallConversionData: conversions.add,
  onDeepLink(listener: (result: DeepLinkResult) => void) {
    if (deferredLink) {
      const [value, sub1] = deferredLink.split(':');
      deferredLink = undefined;
      queueMicrotask(() => reportDeepLink({ value, sub1, deferred: true }));
    }
    return deepLinks.add(listener);
  },
  /** Reads a link that the app was opened with. One without a target reports nothing. */
  performOnAppAttribution: recordedMethod(
    'AppsFlyer.performOnAppAttribution',
    (url: string, done: Done, _failed: Failed) => {
      const query = new URLSearchParams(url.split('?')[1]);
      const value = query.get('deep_link_value');
      queueMicrotask(() => {
        done('ok');
        if (value) reportDeepLink({ value, sub1: query.get('deep_link_sub1') ?? undefined });
      });
    },
    failCallback,
  ),
};

export const getAdvertisingInfo = recordedMethod('getAdvertisingInfo', () =>
  Promise.resolve({ id: '', isAdTrackingLimited: true }),
);

type TrackingPermission = 'unavailable' | 'authorized' | 'denied';

export const requestTrackingPermission = recordedMethod(
  'requestTrackingPermission',
  async (): Promise<TrackingPermission> => {
    if (startParameters.platform === 'android') return 'unavailable';
    return openDialog<TrackingPermission>((answer) => (
      <Dialog kind="tracking" role="alertdialog" label={getDeviceText('device.tracking_title')}>
        <h2>{getDeviceText('device.tracking_question')}</h2>
        <div className="device-buttons device-stacked">
          <button type="button" data-testid="device-tracking-denied" onClick={() => answer('denied')}>
            {getDeviceText('device.tracking_refuse')}
          </button>
          <button type="button" data-testid="device-tracking-authorized" onClick={() => answer('authorized')}>
            {getDeviceText('device.allow')}
          </button>
        </div>
      </Dialog>
    ));
  },
);
