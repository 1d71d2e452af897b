import { expect, test, vi } from 'vitest';
// The first load takes long, and no test's time.
import './AppsFlyerService';
import { setCurrentScoreForDeepLink } from './setCurrentScoreForDeepLink';

vi.mock('./setCurrentScoreForDeepLink', () => ({ setCurrentScoreForDeepLink: vi.fn(async () => {}) }));

const attributionLink = 'https://link.vellora.example/promo?deep_link_value=courses';

/** The service of a newly started app, with a subscriber that notes the links it gets. */
async function start({ isTourDone = true, launchUrl = null as string | null } = {}) {
  vi.resetModules();
  const { testHooks: device } = await import('@platform/testHooks');
  const { globalStorage } = await import('@/store');
  const { setEventReporter } = await import('@/reporting');
  const { Linking } = await import('react-native');
  const { AppsFlyerService } = await import('./AppsFlyerService');
  const reportEvent = vi.fn();
  setEventReporter(reportEvent);
  globalStorage.set('referer', null);
  globalStorage.set('isDeepLinkEnabled', isTourDone);
  Linking.getInitialURL = async () => launchUrl;
  const links: string[] = [];
  AppsFlyerService.subscribe(
    () => true,
    (link) => links.push(link),
  );
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  return { device, service: AppsFlyerService, links, reportEvent, globalStorage, settle };
}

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
])('attribution’s %j leads to %s', async (target, link) => {
  const { device, service, links, settle } = await start();
  await service.startListeningDeepLinks();
  device.deepLink(target);
  await settle();
  expect(links).toEqual([link]);
});

test('a score is loaded before its link is followed', async () => {
  const { device, service, links, settle } = await start();
  await service.startListeningDeepLinks();
  let finish = () => {};
  vi.mocked(setCurrentScoreForDeepLink).mockReturnValueOnce(new Promise((resolve) => (finish = resolve)));
  device.deepLink({ value: 'score_id', sub1: '1001' });
  await settle();
  expect(links).toEqual([]);
  finish();
  await settle();
  expect(links).toEqual(['vellora://score/1001']);
});

test('before anybody listens only the last deferred link is kept, and followed even before the tour has ended', async () => {
  const { device, service, links } = await start({ isTourDone: false });
  device.deepLink({ value: 'hub_section', sub1: '1', deferred: true });
  device.deepLink({ value: 'courses' });
  device.deepLink({ value: 'hub_section', sub1: '2', deferred: true });
  device.deepLink({ value: 'unheard_of', deferred: true });
  expect(service.handleDeeplink(attributionLink)).toBe(true);
  expect(links).toEqual([]);
  await service.startListeningDeepLinks();
  expect(links).toEqual(['vellora://hub_section/2']);
  expect(device.calls.filter(({ api }) => api === 'AppsFlyer.performOnAppAttribution')).toEqual([]);
});

test('before the tour has ended a link moves nobody, but its referer is told once', async () => {
  const { device, service, links, reportEvent, globalStorage, settle } = await start({ isTourDone: false });
  await service.startListeningDeepLinks();
  device.link(attributionLink);
  await settle();
  device.deepLink({ value: 'scores' });
  await settle();
  expect(links).toEqual([]);
  expect(reportEvent.mock.calls).toEqual([['UTM Update', { referer: attributionLink }]]);
  expect(globalStorage.get('referer')).toBeNull();
});

test('of a launching link and a tapped push only the launching link is followed', async () => {
  const { service, links, settle } = await start({ launchUrl: 'kivo-kv://open?deep_link_value=my_scores' });
  service.handleDeeplink(attributionLink);
  await service.startListeningDeepLinks();
  await settle();
  expect(links).toEqual(['vellora://my_scores']);
});

test('once the app’s screens have started anew, each link is still followed once', async () => {
  const { device, service, links, settle } = await start({ launchUrl: attributionLink });
  await service.startListeningDeepLinks();
  await service.startListeningDeepLinks();
  device.link('kivo-kv://open?deep_link_value=my_scores');
  await settle();
  expect(links).toEqual(['vellora://courses', 'vellora://my_scores']);
});

test('a push that was tapped before the start is followed after it', async () => {
  const { service, links, settle } = await start();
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
])('the link "%s" of a push isn’t followed', async (url, referer) => {
  const { device, service, globalStorage } = await start();
  await service.startListeningDeepLinks();
  device.clearCalls();
  expect(service.handleDeeplink(url)).toBe(false);
  expect(globalStorage.get('referer')).toBe(referer);
  expect(device.calls).toEqual([]);
});
