import { device } from '../device/device';
import { createRecordedMethod, createRecordedInterface } from '../deviceHooks';
import { findWaitingBuild } from '../installed/builds';
import { AppState } from '../reactNative/appState';
import { startParameters } from '../startParameters';

/** An available update, as the update service announces it. */
export interface UpdateOffer {
  /** Number of the build that the update is meant for. */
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
  /** In seconds. */
  minimumBackgroundDuration: number;
}

/** Returns undefined if there is no `sessionStorage`. Some browsers throw an error if their settings forbid it. */
function openTabStorage() {
  try {
    return globalThis.sessionStorage;
  } catch {
    return undefined;
  }
}

/** Storage of this tab. It survives a reload, so that an installed update isn't offered again. */
const tabStorage = openTabStorage();
const offerKey = 'device/update';
const installedKey = 'device/installedUpdate';

export const setUpdateOffer = (offer: UpdateOffer | null) => tabStorage?.setItem(offerKey, JSON.stringify(offer));

function getCurrentOffer() {
  const storedOffer = tabStorage?.getItem(offerKey);
  return (storedOffer ? JSON.parse(storedOffer) : startParameters.update) as UpdateOffer | null | undefined;
}

export const reloadApp = createRecordedMethod('reloadApp', () => globalThis.location?.reload());

function installUpdate({ description }: UpdatePackage) {
  tabStorage?.setItem(installedKey, description);
  setUpdateOffer(null);
  reloadApp();
}

/** Calls back once, when the app returns after at least `seconds` in the background. */
function onLongAbsence(seconds: number, callback: () => void) {
  let leftAt = Infinity;
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'background') leftAt = Date.now();
    if (state !== 'active') return;
    if (Date.now() - leftAt >= seconds * 1000) {
      subscription.remove();
      callback();
    }
    leftAt = Infinity;
  });
}

/** Resolves to a newer build that is already downloaded, if any. It can be installed now, before the app is visible. */
async function findNewBuild(): Promise<Update | null> {
  const build = await findWaitingBuild();
  if (!build) return null;
  const installBuild = async () => {
    if (!(await build.takeOver())) return undefined;
    installUpdate({ description: device.buildNumber });
    // Never resolve. If the app started before the reload, it could lose a session that is being refreshed.
    return new Promise<never>(() => {});
  };
  return { description: device.buildNumber, isMandatory: true, download: installBuild };
}

export const UpdateService = createRecordedInterface('UpdateService', {
  /** The app shows nothing until this promise settles. */
  async checkForUpdate(): Promise<Update | null> {
    const offer = getCurrentOffer();
    if (!offer) return findNewBuild();
    const { description, isMandatory, download } = offer;
    return {
      description,
      isMandatory,
      download: createRecordedMethod('UpdateService.download', async () =>
        download === 'fail' ? undefined : { description },
      ),
    };
  },
  install: async (update: UpdatePackage, _installMode: 'immediate') => installUpdate(update),
  async sync({ minimumBackgroundDuration }: SyncOptions) {
    const offer = getCurrentOffer();
    if (offer && offer.download !== 'fail') onLongAbsence(minimumBackgroundDuration, () => installUpdate(offer));
  },
  /** Resolves to the app version of the installed update, or null if there is none. */
  getUpdateMetadata: async () => (tabStorage?.getItem(installedKey) ? { appVersion: device.appVersion } : null),
});
