/** Answers for the files of one build, so that the app starts without a network. All other requests pass it by. */

import { addPlugins, precacheAndRoute, type PrecacheEntry } from 'workbox-precaching';

interface Page {
  focus(): Promise<unknown>;
  postMessage(message: unknown): void;
}

interface Events {
  activate: Event;
  message: MessageEvent;
  notificationclick: { notification: Notification };
}

/** What we use of a worker's scope: its own types can't be loaded beside those of a page. */
declare const self: {
  /** The build writes the list of its files here. */
  __WB_MANIFEST: PrecacheEntry[];
  clients: {
    claim(): Promise<void>;
    matchAll(query: { includeUncontrolled: true }): Promise<Page[]>;
    openWindow(url: string): Promise<unknown>;
  };
  skipWaiting(): Promise<void>;
  addEventListener<Type extends keyof Events>(
    type: Type,
    hear: (event: Events[Type] & { waitUntil(work: Promise<unknown>): void }) => void,
  ): void;
};

// What the page has just fetched is confirmed by the server, not sent again.
addPlugins([
  {
    requestWillFetch: async ({ request }) =>
      request.cache === 'reload' ? new Request(request, { cache: 'no-cache' }) : request,
  },
]);

/** The query holds start parameters; the page is the same, behind a lone question mark too. */
const withoutQuery = ({ url }: { url: URL }) => [new URL(url.pathname.replace(/\/$/, '/index.html'), url)];

precacheAndRoute(self.__WB_MANIFEST, { urlManipulation: withoutQuery, cleanURLs: false });

// The page of the first visit can go offline too.
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()));

/** Taking over deletes the old build's files, so this one waits while a second page may still need them. */
async function takeOver(answer?: MessagePort) {
  const pages = await self.clients.matchAll({ includeUncontrolled: true });
  if (pages.length > 1) answer?.postMessage('not now');
  else await self.skipWaiting();
}

self.addEventListener('message', (event) => event.waitUntil(takeOver(event.ports[0])));

/** A tap on a notification that was shown through this worker brings the app to the front, and tells it. */
async function openApp(notification: Notification) {
  notification.close();
  const [page] = await self.clients.matchAll({ includeUncontrolled: true });
  page?.postMessage({ tapped: notification.tag });
  await (page ? page.focus() : self.clients.openWindow('./'));
}

self.addEventListener('notificationclick', (event) => event.waitUntil(openApp(event.notification)));
