/*
 * Runs the hook against the real store for a table of device, orientation and tap states, and
 * checks which controls surround the score. The store is shared by all rows, so each row sets
 * every value it depends on instead of relying on defaults.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { windowOrientation } from '@platform';
import { device, systemStoreChunk } from '@/core';
import '@/modules/startedApp.test.setup';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { store, StoreProvider } from '@/store';
import { SafeAreaProvider } from '@/ui';
import { useScoreExperiment } from './useScoreExperiment';

const { setInCenterPressed, setIsFullScreen, setIsKeyboardVisible } = scoreStoreChunk.actions;

// Fixes the window's own answer, so that the landscape rows depend on the orientation put into the
// store.
vi.spyOn(windowOrientation, 'isLandscape').mockReturnValue(false);

const wrapper = ({ children }: { children: React.ReactNode }) => (
  <StoreProvider store={store}>
    <SafeAreaProvider>{children}</SafeAreaProvider>
  </StoreProvider>
);

// The expected values are the visibility of the header, that of the details, and the place of the
// keyboard.
test.each([
  ['both are shown on a desktop, which is always wide', 'desktop', false, false, [true, true, 'onTopOfSheet']],
  ['both are shown in portrait', 'PORTRAIT', false, false, [true, true, 'onTopOfSheet']],
  ['the details are hidden after a tap in the middle', 'PORTRAIT', false, true, [true, false, 'onTopOfSheet']],
  ['both are hidden in full screen', 'PORTRAIT', true, false, [false, false, 'out']],
  ['the details are hidden in landscape', 'LANDSCAPE-LEFT', false, false, [true, false, 'onTopOfSheet']],
  ['both are hidden in landscape after a tap in the middle', 'LANDSCAPE-LEFT', false, true, [false, false, 'out']],
] as const)('header and details: %s', (_, orientation, isFullScreen, isCenterPressed, expected) => {
  device.canRotate = orientation !== 'desktop';
  const { result } = renderHook(useScoreExperiment, { wrapper });
  act(() => {
    // The desktop row uses a landscape orientation on purpose: with `canRotate` false, the hook
    // must still treat it like portrait.
    store.dispatch(systemStoreChunk.actions.setOrientation(orientation === 'desktop' ? 'LANDSCAPE-LEFT' : orientation));
    store.dispatch(setIsFullScreen(isFullScreen));
    store.dispatch(setInCenterPressed(isCenterPressed));
    // Without this, the keyboard's place would be 'none' in every row.
    store.dispatch(setIsKeyboardVisible(true));
  });
  const { headerType, controlsType, isSheetVisible, keyboard, sheetDefaultHeight } = result.current;
  expect([headerType.visible, isSheetVisible, keyboard.place]).toEqual(expected);
  expect(controlsType.onTopOfBottomSheet.visible).toBe(headerType.visible);
  // 195 plus the bottom distance of 8. On a desktop, this also needs a window at least 427 px
  // high, because 224 px are left for the score.
  expect(sheetDefaultHeight).toBe(203);
});
