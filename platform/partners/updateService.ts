import { device } from '../device/device';
import { recordedMethod, recordedInterface } from '../deviceHooks';
import { findWaitingBuild } from '../installed/builds';
import { AppState } from '../reactNative/appState';
import { startParameters } from '../startParameters';

/** An update as the service announces it. */
export interface UpdateOffer {
  /** The build that it is meant for. */
  description: string;
  isMandatory: boolean;
  download?: 'ok' | 'fail';
}

interface UpdatePackage {
  description: string;
}

export interface Update {
  description: string;
  isMandatory: boolean;
  download: () => Promise<UpdatePackage | undefined>;
}

interface SyncOptions {
  installMode: 'onNextResume';
  /** Seconds. */
  minimumBackgroundDuration: number;
}

/** A browser may be told to keep nothing; then it says so by throwing. */
function openTabStorage() {
  try {
    return globalThis.sessionStorage;
  } catch {
    return undefined;
  }
}

/** What this tab knows of updates: it outlives a reload, so that an installed offer isn't made again. */
const tab = openTabStorage();
const offerKey = 'device/update';
const installedKey = 'device/installedUpdate';

export const offerUpdate = (offer: UpdateOffer | null) => tab?.setItem(offerKey, JSON.stringify(offer));

function currentOffer() {
  const told = tab?.getItem(offerKey);
  return (told ? JSON.parse(told) : startParameters.update) as UpdateOffer | null | undefined;
}

export const reloadApp = recordedMethod('reloadApp', () => globalThis.location?.reload());

function install({ description }: UpdatePackage) {
  tab?.setItem(installedKey, description);
  offerUpdate(null);
  reloadApp();
}

/** Calls back when the app returns after at least that long in the background. */
function onLongAbsence(seconds: number, act: () => void) {
  let leftAt = Infinity;
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'background') leftAt = Date.now();
    if (state !== 'active') return;
    if (Date.now() - leftAt >= seconds * 1000) {
      subscription.remove();
      act();
    }
    leftAt = Infinity;
  });
}

/** A build that an earlier run has fetched. Nothing is drawn yet, so it costs nobody anything to take it now. */
async function findNewBuild(): Promise<Update | null> {
  const build = await findWaitingBuild();
  if (!build) return null;
  const download = async () => {
    if (!(await build.takeOver())) return undefined;
    install({ description: device.buildNumber });
    // The gate stays shut until the page is gone: a start that is cut short could lose a renewed session.
    return new Promise<never>(() => {});
  };
  return { description: device.buildNumber, isMandatory: true, download };
}

export const UpdateService = recordedInterface('UpdateService', {
  /** The app shows nothing before this has answered. */
  async checkForUpdate(): Promise<Update | null> {
    const offer = currentOffer();
    if (!offer) return findNewBuild();
    const { description, isMandatory, download } = offer;
    return {
      description,
      isMandatory,
      download: recordedMethod('UpdateService.download', async () =>
        download === 'fail' ? undefined : { description },
      ),
    };
  },
  install: async (update: UpdatePackage, _installMode: 'immediate') => install(update),
  async sync({ minimumBackgroundDuration }: SyncOptions) {
    const offer = currentOffer();
    if (offer && offer.download !== 'fail') onLongAbsence(minimumBackgroundDuration, () => install(offer));
  },
  /** Of the update that runs, if one does. */
  getUpdateMetadata: async () => (tab?.getItem(installedKey) ? { appVersion: device.appVersion } : null),
});
