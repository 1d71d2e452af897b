/*
 * Checks the sizes that the layout modules compute for different devices and windows. Each test
 * loads fresh copies of the modules through `loadLayout`, with a faked platform and window, and
 * compares the results with numbers worked out by hand.
 */
import { expect, test, vi } from 'vitest';

const phone = { isAndroid: true, isTablet: false, pixelRatio: 3, deviceModel: 'Pixel', deviceModelId: 'pixel' };

/** Reloads the modules as on the given device, because they compute their sizes when they load. */
async function loadLayout(device: Partial<typeof phone>, window = { width: 360, height: 720 }) {
  // Without the reset, the imports below would return modules that still hold the sizes of the
  // previous device.
  vi.resetModules();
  // `doMock` isn't hoisted, unlike `mock`, so the factory can use the arguments. It only affects
  // later imports, which is why these come last.
  vi.doMock('@/core', () => ({ platform: { ...phone, ...device } }));
  vi.doMock('react-native', () => ({
    Dimensions: { get: () => window },
    PixelRatio: { roundToNearestPixel: (size: number) => Math.round(size * 3) / 3 },
  }));
  return { ...(await import('./layout')), ...(await import('./layoutHelpers')).layoutHelpers };
}

// The last two numbers are the results for a size of 10. A pixel ratio of 2.5 still counts as
// small (10 * 0.8 = 8), 2.75 doesn't. The small iPad is also a tablet, but its factor of 1.2 goes
// before 1.4.
test.each([
  ['a phone', {}, 10, 10],
  ['a phone with a pixel ratio of 2.5', { pixelRatio: 2.5 }, 10, 8],
  ['a phone with a pixel ratio of 2.75', { pixelRatio: 2.75 }, 10, 10],
  ['a small iPhone', { isAndroid: false, deviceModel: 'iPhone SE' }, 10, 8],
  ['a tablet', { isTablet: true }, 15, 14],
  ['a small iPad', { isAndroid: false, isTablet: true, deviceModel: 'iPad Mini 4' }, 15, 12],
])('sizes have the right scale on %s', async (_, device, size, extendedSize) => {
  const { getResponsiveSize, getResponsiveSizeExtended } = await loadLayout(device);
  expect(getResponsiveSize(10)).toBe(size);
  expect(getResponsiveSizeExtended(10)).toBe(extendedSize);
});

test('the layout has different sizes on a phone and on a tablet', async () => {
  const onPhone = await loadLayout({});
  expect(onPhone.layout).toMatchObject({ baseMaxWidth: 328, baseMarginFromEdges: 20 });
  // 360 * 824 / 669 = 443.408, so the comparison has to allow for rounding.
  expect(onPhone.layout.imageMaxHeight).toBeCloseTo(443.41);
  expect(onPhone.ebooksLayout.twoColumnItemWidth).toBe(140);

  const onTablet = await loadLayout({ isTablet: true }, { width: 800, height: 1280 });
  expect(onTablet.layout).toMatchObject({ baseMaxWidth: 672, baseMarginFromEdges: 64, imageMaxHeight: 800 });
  // (800 - 2 * 64) / 2 - 20 = 316. The margin is 64 because the window is at least 720 wide.
  expect(onTablet.ebooksLayout.twoColumnItemWidth).toBe(316);
});

test('responsiveSize and normalizeSize depend on the size of the window', async () => {
  const { normalizeSize, responsiveSize } = await loadLayout({}, { width: 360, height: 740 });
  expect(responsiveSize('50')).toBe(180);
  expect(responsiveSize('50%')).toBe(180);
  expect(responsiveSize(10, 'height')).toBe(74);
  // 16 * (360 / 740) * 2 = 15.57, which becomes 15.67 on the pixel grid of the mock and then 16.
  expect(normalizeSize(16)).toBe(16);
  expect((await loadLayout({}, { width: 400, height: 640 })).normalizeSize(16)).toBe(20);
});
