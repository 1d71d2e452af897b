import { beforeEach, describe, expect, test, vi } from 'vitest';
import { setAppState } from '../reactNative/appState';
import { offerUpdate, UpdateService, type UpdateOffer } from './updateService';

const offer: UpdateOffer = { description: '100', isMandatory: true, download: 'ok' };
const reload = vi.fn();

beforeEach(() => {
  vi.stubGlobal('location', { reload });
  reload.mockClear();
  offerUpdate(null);
});

describe('UpdateService', () => {
  test('installs an offer once', async () => {
    expect(await UpdateService.checkForUpdate()).toBeNull();
    offerUpdate(offer);
    const update = await UpdateService.checkForUpdate();
    expect(update).toMatchObject({ description: '100', isMandatory: true });
    await UpdateService.install((await update!.download())!, 'immediate');
    expect(reload).toHaveBeenCalledTimes(1);
    expect(await UpdateService.checkForUpdate()).toBeNull();
  });

  test('has nothing to install after a failed download', async () => {
    offerUpdate({ ...offer, download: 'fail' });
    expect(await (await UpdateService.checkForUpdate())!.download()).toBeUndefined();
  });

  test('installs in the background only after a long absence', async () => {
    vi.useFakeTimers();
    offerUpdate({ ...offer, isMandatory: false });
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
