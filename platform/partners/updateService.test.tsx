import { beforeEach, describe, expect, test, vi } from 'vitest';
import { setAppState } from '../reactNative/appState';
import { setUpdateOffer, UpdateService, type UpdateOffer } from './updateService';

const offer: UpdateOffer = { description: '100', isMandatory: true, download: 'ok' };
const reload = vi.fn();

beforeEach(() => {
  vi.stubGlobal('location', { reload });
  reload.mockClear();
  setUpdateOffer(null);
});

describe('UpdateService', () => {
  test('doesn’t offer an installed update again', async () => {
    expect(await UpdateService.checkForUpdate()).toBeNull();
    setUpdateOffer(offer);
    const update = await UpdateService.checkForUpdate();
    expect(update).toMatchObject({ description: '100', isMandatory: true });
    await UpdateService.install((await update!.download())!, 'immediate');
    expect(reload).toHaveBeenCalledTimes(1);
    expect(await UpdateService.checkForUpdate()).toBeNull();
  });

  test('has nothing to install after a failed download', async () => {
    setUpdateOffer({ ...offer, download: 'fail' });
    expect(await (await UpdateService.checkForUpdate())!.download()).toBeUndefined();
  });

  test('installs an optional update when the app returns after a long time in the background', async () => {
    vi.useFakeTimers();
    setUpdateOffer({ ...offer, isMandatory: false });
    await UpdateService.sync({ installMode: 'onNextResume', minimumBackgroundDuration: 300 });
    const leaveFor = (seconds: number) => {
      setAppState('background');
      vi.advanceTimersByTime(seconds * 1000);
      setAppState('active');
    };
    leaveFor(299);
    expect(reload).not.toHaveBeenCalled();
    leaveFor(300);
    leaveFor(300);
    expect(reload).toHaveBeenCalledTimes(1);
    vi.useRealTimers();
  });
});
