/** The page's side of the service worker. */

import { whenIdle } from '../whenIdle';

/** A browser may be told to have none; then it says so by throwing. */
function openWorkers() {
  try {
    return __DEV__ ? undefined : (navigator.serviceWorker as ServiceWorkerContainer | undefined);
  } catch {
    return undefined;
  }
}

const workers = openWorkers();

/** For when the first screen stands: fetches the whole app, or a newer build of it. What fails, the next start tries again. */
export function registerServiceWorker() {
  whenIdle(() => void workers?.register('/serviceWorker.js').catch(() => {}));
}

/** In ms. */
const longestHandOver = 3000;

const askToTakeOver = (worker: ServiceWorker) =>
  new Promise<boolean>((resolve) => {
    const { port1: refusals, port2 } = new MessageChannel();
    refusals.onmessage = () => resolve(false);
    workers?.addEventListener('controllerchange', () => resolve(true));
    setTimeout(() => resolve(false), longestHandOver);
    worker.postMessage('take over', [port2]);
  });

/** A newer build that lies whole on the device. Once it has taken over, this page's code is gone: reload. */
export async function findWaitingBuild() {
  const waiting = workers?.controller && (await workers.getRegistration())?.waiting;
  return waiting ? { takeOver: () => askToTakeOver(waiting) } : undefined;
}
