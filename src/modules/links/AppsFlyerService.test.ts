/*
 * Checks which links from outside the app reach a subscriber, and when: at launch, before the app
 * listens, during the tour and after a restart of its screens. The tests get a freshly loaded
 * service from `startApp`, feed it through the simulated device or `handleDeeplink`, and compare
 * the links that the subscriber has recorded. The service handles lookup results without anyone
 * awaiting them, so tests that expect such a link call `settle` before they look.
 */
import { expect, test, vi } from 'vitest';
// The first import is slow. Here, it doesn't count toward the timeout of a test.
import './AppsFlyerService';
import { setCurrentScoreForDeepLink } from './setCurrentScoreForDeepLink';

// Replaces the loading of a score with a promise that resolves at once, so that a test can decide
// for itself when loading ends.
vi.mock('./setCurrentScoreForDeepLink', () => ({ setCurrentScoreForDeepLink: vi.fn(async () => {}) }));

const attributionLink = 'https://link.vellora.example/promo?deep_link_value=courses';

/** Returns the service as it is when the app has just started, with a subscriber that records its links. */
async function startApp({ isTourDone = true, launchUrl = null as string | null } = {}) {
  // The service keeps its listening flag, subscribers and waiting links in module state. Without
  // fresh modules, `startListeningDeepLinks` would return at once in later tests. The imports must
  // follow the reset, so that the test and the service share the same storage, reporter and
  // device.
  vi.resetModules();
  const { testHooks: device } = await import('@platform/testHooks');
  const { globalStorage } = await import('@/store');
  const { setEventReporter } = await import('@/reporting');
  const { Linking } = await import('react-native');
  const { AppsFlyerService } = await import('./AppsFlyerService');
  const reportEvent = vi.fn();
  setEventReporter(reportEvent);
  // The service reads both values from storage, so set them here rather than rely on what an
  // earlier test has left.
  globalStorage.set('referer', null);
  globalStorage.set('isDeepLinkEnabled', isTourDone);
  Linking.getInitialURL = async () => launchUrl;
  const links: string[] = [];
  AppsFlyerService.subscribe(
    () => true,
    (link) => links.push(link),
  );
  // A timer fires after the promise callbacks that are already queued, so the chain from lookup to
  // subscriber has run by then.
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  return { device, service: AppsFlyerService, links, reportEvent, globalStorage, settle };
}

// An empty `sub1` counts as missing, so `my_sets` falls back to its translated default, "My". In
// "Anna/../../debug?a=1", the slashes, "?" and "=" are encoded, which keeps the whole text in one
// path segment. The creators are in a Map, so "constructor" finds no inherited property and counts
// as unknown.
test.each([
  [{ value: 'scores' }, 'vellora://scores'],
  [{ value: 'hub_section', sub1: '7' }, 'vellora://hub_section/7'],
  [{ value: 'profile_id', sub1: '7' }, 'vellora://user/7'],
  [{ value: 'course_id', sub1: '7' }, 'vellora://course_id/7'],
  [{ value: 'my_sets' }, 'vellora://my_sets/My'],
  [{ value: 'my_sets', sub1: '' }, 'vellora://my_sets/My'],
  [{ value: 'my_sets', sub1: 'Anna/../../debug?a=1' }, 'vellora://my_sets/Anna%2F..%2F..%2Fdebug%3Fa%3D1'],
  [{ value: 'favorites' }, 'vellora://favorites'],
  [{ value: 'constructor' }, 'vellora://*'],
  [{}, 'vellora://*'],
])('the attribution target %j becomes the link %s', async (target, link) => {
  const { device, service, links, settle } = await startApp();
  // Before this call, a result that isn't deferred would be dropped.
  await service.startListeningDeepLinks();
  device.deepLink(target);
  await settle();
  expect(links).toEqual([link]);
});

test('a linked score is loaded before its link opens', async () => {
  const { device, service, links, settle } = await startApp();
  await service.startListeningDeepLinks();
  let finishLoading = () => {};
  // Resetting modules keeps mocks, so the function imported at the top is the one that the
  // reloaded service calls. Its promise stays open until `finishLoading` is called, which holds
  // the link back.
  vi.mocked(setCurrentScoreForDeepLink).mockReturnValueOnce(new Promise((resolve) => (finishLoading = resolve)));
  device.deepLink({ value: 'score_id', sub1: '1001' });
  await settle();
  expect(links).toEqual([]);
  finishLoading();
  await settle();
  expect(links).toEqual(['vellora://score/1001']);
});

test('if links arrive before the app listens, only the last valid deferred one opens, even during the tour', async () => {
  const { device, service, links } = await startApp({ isTourDone: false });
  // Section 1 is stored, then replaced by section 2. The link to the courses isn't deferred and is
  // dropped, and "unheard_of" gives no link, so it doesn't overwrite section 2.
  device.deepLink({ value: 'hub_section', sub1: '1', deferred: true });
  device.deepLink({ value: 'courses' });
  device.deepLink({ value: 'hub_section', sub1: '2', deferred: true });
  device.deepLink({ value: 'unheard_of', deferred: true });
  expect(service.handleDeeplink(attributionLink)).toBe(true);
  expect(links).toEqual([]);
  await service.startListeningDeepLinks();
  // A deferred link goes straight to the subscribers, without a look at `isDeepLinkEnabled`.
  // That's why it opens during the tour, and why no `settle` is needed.
  expect(links).toEqual(['vellora://hub_section/2']);
  // The push link waits too, but the deferred link takes precedence, so the push link isn't looked
  // up.
  expect(device.calls.filter(({ api }) => api === 'AppsFlyer.performOnAppAttribution')).toEqual([]);
});

test('a link doesn’t open before the tour has ended, but is reported once as the referrer', async () => {
  const { device, service, links, reportEvent, globalStorage, settle } = await startApp({ isTourDone: false });
  await service.startListeningDeepLinks();
  device.link(attributionLink);
  await settle();
  // This second result finds the stored referrer already cleared by the first one, so nothing is
  // reported again.
  device.deepLink({ value: 'scores' });
  await settle();
  expect(links).toEqual([]);
  expect(reportEvent.mock.calls).toEqual([['UTM Update', { referer: attributionLink }]]);
  expect(globalStorage.get('referer')).toBeNull();
});

test('if a link has launched the app, only that link opens, not the one of a tapped push', async () => {
  const { service, links, settle } = await startApp({ launchUrl: 'kivo-kv://open?deep_link_value=my_scores' });
  // Stored as the pending push link, which is used only if there is neither a deferred link nor a
  // supported launch URL.
  service.handleDeeplink(attributionLink);
  await service.startListeningDeepLinks();
  await settle();
  expect(links).toEqual(['vellora://my_scores']);
});

test('each link opens once, even if the app’s screens have restarted', async () => {
  const { device, service, links, settle } = await startApp({ launchUrl: attributionLink });
  await service.startListeningDeepLinks();
  // The second call must return early. Otherwise, the launch URL would be looked up again, and a
  // second URL listener would open the later link twice.
  await service.startListeningDeepLinks();
  device.link('kivo-kv://open?deep_link_value=my_scores');
  await settle();
  expect(links).toEqual(['vellora://courses', 'vellora://my_scores']);
});

test('if a push is tapped before the app has started, its link opens after the start', async () => {
  const { service, links, settle } = await startApp();
  service.handleDeeplink(attributionLink);
  await service.startListeningDeepLinks();
  await settle();
  expect(links).toEqual(['vellora://courses']);
});

test.each([
  ['', null],
  ['vellora://score/1', 'vellora://score/1'],
  [
    'https://link.vellora.example.evil.test/?deep_link_value=courses',
    'https://link.vellora.example.evil.test/?deep_link_value=courses',
  ],
  ['HTTPS://elsewhere.test/', 'HTTPS://elsewhere.test/'],
])('the link "%s" of a push doesn’t open', async (url, referer) => {
  const { device, service, globalStorage } = await startApp();
  await service.startListeningDeepLinks();
  // Forgets the calls made during the start, so that the last check covers `handleDeeplink` alone.
  device.clearCalls();
  expect(service.handleDeeplink(url)).toBe(false);
  expect(globalStorage.get('referer')).toBe(referer);
  expect(device.calls).toEqual([]);
});
