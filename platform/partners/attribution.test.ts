import { describe, expect, test, vi } from 'vitest';
import { failNextDeviceCalls } from '../deviceHooks';
import { AppsFlyer, emitDeepLink } from './attribution';

describe('AppsFlyer', () => {
  test('reports how the app was installed once the SDK has started, or an error if it can’t start', async () => {
    const [onData, onSuccess, onError] = [vi.fn(), vi.fn(), vi.fn()];
    const remove = AppsFlyer.onInstallConversionData(onData);
    AppsFlyer.initSdk({}, onSuccess, onError);
    await vi.waitFor(() => expect(onData.mock.calls).toEqual([[{ data: { af_status: 'Organic' } }]]));
    failNextDeviceCalls('AppsFlyer.initSdk');
    AppsFlyer.initSdk({}, onSuccess, onError);
    expect(onError).toHaveBeenCalledTimes(1);
    expect(onSuccess).toHaveBeenCalledTimes(1);
    remove();
  });

  test('only reports links that have a target', async () => {
    const onLink = vi.fn();
    const remove = AppsFlyer.onDeepLink(onLink);
    const performAttribution = (url: string) =>
      new Promise<unknown>((resolve, reject) => AppsFlyer.performOnAppAttribution(url, resolve, reject));
    await performAttribution('https://vellora.example/open?campaign=spring');
    await performAttribution('https://vellora.example/open?deep_link_value=score&deep_link_sub1=12');
    expect(onLink.mock.calls).toEqual([
      [{ deepLinkStatus: 'FOUND', isDeferred: false, data: { deep_link_value: 'score', deep_link_sub1: '12' } }],
    ]);
    remove();
    emitDeepLink({ value: 'later' });
    expect(onLink).toHaveBeenCalledTimes(1);
  });

  test('always returns the same id', async () => {
    const getId = () => new Promise((resolve) => AppsFlyer.getAppsFlyerUID((_error, id) => resolve(id)));
    expect(await getId()).toEqual(expect.any(String));
    expect(await getId()).toBe(await getId());
  });
});
