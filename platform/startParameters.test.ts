/*
 * Checks how launch options become start parameters and a device description. The parameters are
 * computed while their module is evaluated, so a helper first stubs the globals and then imports
 * fresh modules.
 */
import { afterEach, expect, test, vi } from 'vitest';

/**
 * Without the module reset, a second import would return the cached parameters of the previous
 * test. Without `preset`, `__device` is undefined, and only the query string counts.
 */
async function loadStartParameters(search: string, preset?: object) {
  vi.resetModules();
  vi.stubGlobal('location', { search });
  vi.stubGlobal('__device', preset && { start: preset });
  return { ...(await import('./startParameters')).startParameters, device: (await import('./device/device')).device };
}

afterEach(() => vi.unstubAllGlobals());

test('without start parameters, the device is a common Android phone', async () => {
  const { device, ...parameters } = await loadStartParameters('');
  expect(parameters).toMatchObject({ platform: 'android', pixelRatio: 3, link: undefined, mac: false });
  expect(device).toMatchObject({ systemName: 'Android', systemVersion: '13', apiVersion: 33, isTablet: false });
});

test('start parameters come from the query string and from window.__device.start', async () => {
  const consoleSpy = vi.spyOn(console, 'warn').mockReturnValue();
  const query = `?platform=ios&mac=1&push=${encodeURIComponent('{"id":"5"}')}&update={broken&fail=A.b,C.d`;
  const { device, ...parameters } = await loadStartParameters(query, {
    locale: 'pt-BR',
    experiments: { 12: 1 },
    tablet: 1,
  });
  // No country is given, so it comes from the region of the locale: "pt-BR" gives "BR". The broken
  // JSON of `update` leaves only that parameter undefined.
  expect(parameters).toMatchObject({
    push: { id: '5' },
    update: undefined,
    fail: ['A.b', 'C.d'],
    country: 'BR',
    experiments: { 12: 1 },
  });
  expect(device).toMatchObject({ systemName: 'iOS', model: 'Mac', isTablet: true });
  expect(consoleSpy).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('"update"'));
});
