/*
 * Drives the sheets and modals as a user would, with taps, typing and the Escape key, which stands
 * for the back button. Most tests open a sheet through its ref, close it in one way and then check
 * how often and with what value the owner is told. Opening waits for an animation frame and
 * closing can take time, so the tests poll for results instead of reading them at once. The size
 * tests compare computed limits and the position of a sheet with fixed numbers.
 */
import { createRef, type ReactNode } from 'react';
import { Text, TextInput } from 'react-native';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { SafeAreaInsetsContext, SafeAreaProvider } from 'react-native-safe-area-context';
import { describe, expect, test, vi } from 'vitest';
import { BottomSheetComponent } from './BottomSheetComponent';
import { CenteredModal } from './CenteredModal';
import { getSheetSizeLimits, useFittedSheetContext } from './FittedSheet';
import { NativeBottomSheet } from './NativeBottomSheet';
import { NativeDataBottomSheet } from './NativeDataBottomSheet';
import { PlainModal } from './PlainModal';
import { TopModal, type TopModalRef } from './TopModal';
import { type NativeBottomSheetRef } from './useSheetImperativeHandle';

const user = userEvent.setup();

/**
 * The expected positions in the size tests depend on this height of 844.
 */
const metrics = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 24, bottom: 0, left: 0, right: 0 } };
const renderWithSafeArea = (content: ReactNode) =>
  render(<SafeAreaProvider initialMetrics={metrics}>{content}</SafeAreaProvider>);

/**
 * Closes the sheet from inside its content, through the context and without a result.
 */
function Rating() {
  const sheet = useFittedSheetContext();
  return <Text onPress={() => sheet?.hide()}>Rated</Text>;
}

/**
 * Renders a sheet but doesn't present it. The returned `sheet` is the handle from the first
 * render. Later renders put a new one in the ref, but the old one keeps working, because it
 * reaches the sheet and the pending frame through refs that don't change.
 */
function renderSheet() {
  const ref = createRef<NativeBottomSheetRef<string>>();
  const onDismiss = vi.fn();
  const { container: page } = renderWithSafeArea(
    <NativeBottomSheet ref={ref} title="Rate this score" onDismiss={onDismiss}>
      {(scoreTitle) => (
        <>
          <Text>{scoreTitle}</Text>
          <TextInput placeholder="Comment" />
          <Rating />
        </>
      )}
    </NativeBottomSheet>,
  );
  return { onDismiss, page, sheet: ref.current! };
}

/**
 * Finds the backdrop by its place right after the Close button, so a change in that order breaks
 * the tests that tap outside.
 */
const getBackdrop = () => screen.getByRole('button', { name: 'Close' }).nextElementSibling!;
/**
 * Uses `queryByRole`, which returns null when there is no dialog, where `getByRole` would throw.
 */
const waitUntilClosed = () => waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

test('a tap outside a modal closes it, unless it is the second tap of the double tap that opened it', () => {
  const onClose = vi.fn();
  renderWithSafeArea(
    <CenteredModal isVisible backdropColor="black" onClose={onClose}>
      {null}
    </CenteredModal>,
  );
  const backdrop = getBackdrop();
  // `detail` is the click count of a browser event: 2 marks the second click of a double click, 1
  // a single click.
  fireEvent.click(backdrop, { detail: 2 });
  expect(onClose).not.toHaveBeenCalled();
  fireEvent.click(backdrop, { detail: 1 });
  expect(onClose).toHaveBeenCalledOnce();
});

describe('NativeBottomSheet', () => {
  test.each<[string, (sheet: NativeBottomSheetRef<string>) => unknown]>([
    ['the back button', () => user.keyboard('{Escape}')],
    ['its ref', (sheet) => act(() => sheet.dismiss())],
    ['its content', () => user.click(screen.getByText('Rated'))],
  ])('opens once if presented twice, and calls onDismiss once if closed by %s', async (_who, close) => {
    const { sheet, onDismiss } = renderSheet();
    sheet.present('Nocturne');
    // Runs before the next frame, so it cancels the frame that the first call requested, and the
    // sheet is shown once.
    sheet.present('Nocturne');
    expect(await screen.findAllByText('Nocturne')).toHaveLength(1);
    await close(sheet);
    // Dismissing again, here right after the close began and below when the dialog is gone, must
    // not call `onDismiss` another time.
    act(() => sheet.dismiss());
    await waitUntilClosed();
    act(() => sheet.dismiss());
    expect(onDismiss.mock.calls).toEqual([[false]]);
  });

  test('does not open if it is dismissed right after being presented', async () => {
    const { sheet, onDismiss } = renderSheet();
    sheet.present('Nocturne');
    sheet.dismiss();
    // Frame callbacks run in the order of their requests. If `dismiss` had not cancelled the one
    // from `present`, it would have run before this promise resolves.
    await new Promise(requestAnimationFrame);
    expect(screen.queryByRole('dialog')).toBeNull();
    expect(onDismiss).not.toHaveBeenCalled();
  });

  test('opens again if it is presented while closing', async () => {
    const { sheet, onDismiss } = renderSheet();
    sheet.present('Nocturne');
    await screen.findByText('Nocturne');
    act(() => sheet.dismiss());
    // Comes without waiting for the close to end. That close still has to be reported, so one call
    // is expected although the sheet is open again.
    sheet.present('Prelude');
    await screen.findByText('Prelude');
    expect(onDismiss).toHaveBeenCalledTimes(1);
  });

  test('keeps the typed text when the window is resized, and still closes if it was closing', async () => {
    const { sheet, onDismiss, page } = renderSheet();
    // `void` drops the boolean that `fireEvent` returns, so the callback gives `act` no result.
    const resizeWindow = () => act(() => void fireEvent(page.ownerDocument.defaultView!, new Event('resize')));
    sheet.present('Nocturne');
    await user.type(await screen.findByPlaceholderText('Comment'), 'Lovely');
    resizeWindow();
    // The input is uncontrolled, so its text would be lost if the resize mounted the content anew.
    expect(screen.getByDisplayValue('Lovely')).toBeTruthy();
    expect(onDismiss).not.toHaveBeenCalled();
    act(() => sheet.dismiss());
    // A resize in the middle of closing must neither keep the sheet open nor report the close
    // twice.
    resizeWindow();
    await waitUntilClosed();
    expect(onDismiss).toHaveBeenCalledTimes(1);
  });
});

describe('sizes', () => {
  const portrait = { width: 390, height: 800 };
  const landscape = { width: 800, height: 390 };
  // The limit of 560 leaves the portrait width of 390 as it is, but narrows the landscape width of
  // 800. A `maxHeight` of 900, or none at all, ends at the landscape height of 390. With
  // `applyMaxHeightToMinHeight`, the 500 becomes the minimum as well.
  test.each([
    [
      'as wide as the screen in portrait',
      portrait,
      { maxHeight: 776, maxLandscapeWidth: 560 },
      { width: 390, maxHeight: 776 },
    ],
    ['narrower than the screen in landscape', landscape, { maxLandscapeWidth: 560 }, { width: 560, maxHeight: 390 }],
    [
      'never higher than the screen',
      landscape,
      { maxHeight: 900, minHeight: 100 },
      { width: 800, maxHeight: 390, minHeight: 100 },
    ],
    [
      'always at its maximum height with applyMaxHeightToMinHeight',
      portrait,
      { maxHeight: 500, applyMaxHeightToMinHeight: true },
      { width: 390, maxHeight: 500, minHeight: 500 },
    ],
  ])('a fitted sheet is %s', (_case, window, params, sizeLimits) => {
    // `toEqual` ignores keys whose value is undefined, so the rows without a `minHeight` pass
    // whether the key is absent or undefined.
    expect(getSheetSizeLimits(window, params)).toEqual(sizeLimits);
  });

  // A height of 300 opens 40 higher, at 340. Both 900, which is more than the window has, and 0
  // open at 804, which is 40 less than the window's 844.
  test.each([
    [300, 340],
    [900, 804],
    [0, 804],
  ])('a BottomSheetComponent with a containerHeight of %d opens at a height of %d', async (containerHeight, height) => {
    renderWithSafeArea(
      <SafeAreaInsetsContext value={metrics.insets}>
        <BottomSheetComponent containerHeight={containerHeight}>
          <Text>Sort by</Text>
        </BottomSheetComponent>
      </SafeAreaInsetsContext>,
    );
    // The sheet is the nearest ancestor moved by `translateY`. Its offset is the window height
    // minus the visible height, so the first row expects 844 - 340 = 504.
    const sheet = screen.getByText('Sort by').closest<HTMLElement>('[style*="translateY"]')!;
    await waitFor(() => expect(sheet.style.transform).toBe(`translateY(${metrics.frame.height - height}px)`));
  });
});

describe('PlainModal', () => {
  test('closes on a tap outside or the back button, but not on a tap inside', async () => {
    const onClose = vi.fn();
    renderWithSafeArea(<PlainModal isVisible Component={() => <Text>Welcome</Text>} onClose={onClose} />);
    await user.click(screen.getByText('Welcome'));
    expect(onClose).not.toHaveBeenCalled();
    await user.click(getBackdrop());
    expect(onClose).toHaveBeenCalledTimes(1);
    // `isVisible` is still true after the tap outside, so the modal is still there and the key
    // calls `onClose` a second time.
    await user.keyboard('{Escape}');
    expect(onClose).toHaveBeenCalledTimes(2);
  });
});

test('a data sheet renders the presented data, and passes the value from its content to onDismiss', async () => {
  const sheet = createRef<NativeBottomSheetRef<string>>();
  const onDismiss = vi.fn();
  function Choice({ name }: { name?: string }) {
    const parentSheet = useFittedSheetContext();
    // The value given to `hide` arrives in `onDismiss` as it is, whereas `NativeBottomSheet`
    // replaces it with false.
    return <Text onPress={() => parentSheet?.hide(name)}>{name}</Text>;
  }
  renderWithSafeArea(
    <NativeDataBottomSheet ref={sheet} onDismiss={onDismiss}>
      {(name) => <Choice name={name} />}
    </NativeDataBottomSheet>,
  );
  act(() => sheet.current?.present('Violin'));
  await user.click(await screen.findByText('Violin'));
  await waitFor(() => expect(onDismiss.mock.calls).toEqual([['Violin']]));
});

test('a top modal can be shown again after it was hidden', async () => {
  const modal = createRef<TopModalRef>();
  const onModalDismiss = vi.fn();
  renderWithSafeArea(
    <TopModal ref={modal} animated={false} onModalDismiss={onModalDismiss}>
      <Text>Welcome</Text>
    </TopModal>,
  );
  // The second round checks that hiding resets the modal's state, since `show` could not mount it
  // again otherwise.
  for (const times of [1, 2]) {
    expect(screen.queryByText('Welcome')).toBeNull();
    act(() => modal.current?.show());
    await screen.findByText('Welcome');
    act(() => modal.current?.hide());
    await waitFor(() => expect(onModalDismiss).toHaveBeenCalledTimes(times));
  }
});
