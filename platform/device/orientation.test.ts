import { beforeEach, expect, test, vi } from 'vitest';

async function load(isTablet: boolean) {
  vi.resetModules();
  vi.stubGlobal('location', { search: `?tablet=${Number(isTablet)}` });
  const { Orientation, turnDevice } = await import('./orientation');
  const events: string[] = [];
  Orientation.addOrientationListener((name) => events.push(`drawn ${name}`));
  Orientation.addDeviceOrientationListener((name) => events.push(`held ${name}`));
  Orientation.addLockListener((name) => events.push(`locked ${name}`));
  return { Orientation, turnDevice, events };
}

beforeEach(() => vi.unstubAllGlobals());

test('locking the orientation rotates the app on a phone, but not on a tablet', async () => {
  const phone = await load(false);
  phone.Orientation.lockToLandscape();
  expect(phone.events).toEqual(['locked LANDSCAPE-LEFT', 'drawn LANDSCAPE-LEFT']);

  const tablet = await load(true);
  tablet.Orientation.lockToLandscape();
  expect(tablet.events).toEqual(['locked LANDSCAPE-LEFT']);
});

test('if the device is turned while the orientation is locked, the app only rotates after unlocking', async () => {
  const { Orientation, turnDevice, events } = await load(false);
  Orientation.lockToPortrait();
  events.length = 0;
  turnDevice('LANDSCAPE-RIGHT');
  expect(events).toEqual(['held LANDSCAPE-RIGHT']);
  Orientation.unlockAllOrientations();
  expect(events.slice(1)).toEqual(['locked UNKNOWN', 'drawn LANDSCAPE-RIGHT']);
  expect(Orientation.isLocked()).toBe(false);
});
