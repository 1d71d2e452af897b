/** Serves the files of one build from the cache, so that the app starts offline. Ignores all other requests. */

import { addPlugins, precacheAndRoute, type PrecacheEntry } from 'workbox-precaching';
import { isWebPage } from '../device/isWebPage';

interface Page {
  id: string;
  focus(): Promise<unknown>;
  postMessage(message: unknown): void;
}

interface Events {
  activate: Event;
  message: { source: Page; ports: readonly MessagePort[] };
  notificationclick: { notification: Notification };
}

/** The part of a worker's global scope that is used here. TypeScript's types for it conflict with those of a page. */
declare const self: {
  /** List of files, which the build inserts here. */
  __WB_MANIFEST: PrecacheEntry[];
  clients: {
    claim(): Promise<void>;
    matchAll(query: { includeUncontrolled: true }): Promise<Page[]>;
    openWindow(url: string): Promise<unknown>;
  };
  skipWaiting(): Promise<void>;
  addEventListener<Type extends keyof Events>(
    type: Type,
    listener: (event: Events[Type] & { waitUntil(work: Promise<unknown>): void }) => void,
  ): void;
};

const files = self.__WB_MANIFEST;

/** The code that the start page loads. Its name is different in each build. */
const startFile = files.find(({ url }) => url.startsWith('code/start-'))!;

/**
 * Returns whether a response is the requested file of this build. While a build is being uploaded, some hosts send the
 * old start page, even for missing code. If the browser stored it, the app couldn't start until the next build.
 */
async function isRequestedFile(request: Request, response: Response) {
  if (!response.ok) return false;
  if (request.url.endsWith('/index.html')) return (await response.clone().text()).includes(startFile.url);
  // Browsers only run code that has the right type. Some hosts don't know the types of other files.
  const [, extension] = /\.(js|css)(?:\?|$)/.exec(request.url) ?? [];
  if (!extension) return !isWebPage(response);
  return response.headers.get('Content-Type')?.includes(extension === 'js' ? 'javascript' : 'css');
}

addPlugins([
  {
    // If the page has just downloaded a file, only ask the server whether it has changed.
    requestWillFetch: async ({ request }) =>
      request.cache === 'reload' ? new Request(request, { cache: 'no-cache' }) : request,
    // If a file isn't stored, the installation fails. The next start tries again.
    cacheWillUpdate: async ({ request, response }) => ((await isRequestedFile(request, response)) ? response : null),
    // Safari can't always read its cache. Request the file from the server then. An installation has to fail instead.
    handlerDidError: async ({ request, event }) => (event.type === 'fetch' ? fetch(request) : undefined),
  },
]);

/** Returns the URL to look up in the cache. Drops the query, because it only contains start parameters. */
const removeQuery = ({ url }: { url: URL }) => [new URL(url.pathname.replace(/\/$/, '/index.html'), url)];

precacheAndRoute(files, { urlManipulation: removeQuery, cleanURLs: false });

// Also serve pages that were opened before this service worker was installed, so that the first visit works offline.
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()));

/**
 * Delay in ms before this build takes over, so that the browser can load the page's icons first. If the page requests a
 * file while Chromium stops the old build's worker, Chromium starts that worker again and keeps the old build.
 */
const takeOverDelay = 500;

/**
 * Activates this build, unless other pages than the requesting one are open. They may need the old build's files, which
 * this deletes. After a reload, the same tab is another page, which sends its own request.
 */
async function takeOver({ source, ports: [replyPort] }: Events['message']) {
  await new Promise((resolve) => setTimeout(resolve, takeOverDelay));
  const pages = await self.clients.matchAll({ includeUncontrolled: true });
  if (pages.some(({ id }) => id !== source.id)) replyPort?.postMessage('not now');
  else await self.skipWaiting();
}

self.addEventListener('message', (event) => event.waitUntil(takeOver(event)));

/** Handles a tap on a notification: reports it to an open page and focuses that page, or opens the app. */
async function openApp(notification: Notification) {
  notification.close();
  const [page] = await self.clients.matchAll({ includeUncontrolled: true });
  page?.postMessage({ tapped: notification.tag });
  await (page ? page.focus() : self.clients.openWindow('./'));
}

self.addEventListener('notificationclick', (event) => event.waitUntil(openApp(event.notification)));
