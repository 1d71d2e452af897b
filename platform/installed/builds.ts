/** Registers the service worker and lets it take over with a new build. */

import { whenIdle } from '../whenIdle';

/** Returns undefined if there are no service workers. Some browsers throw an error if their settings forbid them. */
function getServiceWorkers() {
  try {
    return __DEV__ ? undefined : (navigator.serviceWorker as ServiceWorkerContainer | undefined);
  } catch {
    return undefined;
  }
}

const workers = getServiceWorkers();

/**
 * Downloads the whole app, or a newer build, so that it's stored on the device. Call this after the first screen is
 * visible. If the download fails, the next start tries again.
 */
export function registerServiceWorker() {
  whenIdle(() => void workers?.register('/serviceWorker.js').catch(() => {}));
}

/** Maximum time in ms to wait until the new build has taken over. */
const takeOverTimeout = 3000;

const requestTakeOver = (worker: ServiceWorker) =>
  new Promise<boolean>((resolve) => {
    const { port1: replyPort, port2 } = new MessageChannel();
    replyPort.onmessage = () => resolve(false);
    workers?.addEventListener('controllerchange', () => resolve(true));
    setTimeout(() => resolve(false), takeOverTimeout);
    worker.postMessage('take over', [port2]);
  });

/**
 * Resolves to a newer build that is fully downloaded, if there is one. If `takeOver` resolves to true, reload the page,
 * since the files of the old build are gone then.
 */
export async function findWaitingBuild() {
  const waitingWorker = workers?.controller && (await workers.getRegistration())?.waiting;
  return waitingWorker ? { takeOver: () => requestTakeOver(waitingWorker) } : undefined;
}
