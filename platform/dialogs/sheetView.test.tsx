/*
 * Checks that a sheet reports its dismissal once, after the closing animation, whichever way it
 * was closed. The first test waits in real time, because it clicks with user-event. The others
 * fake the timers, so that running them all skips the animation and also reveals a dismissal that
 * shouldn't have happened. Drags are simulated with pointer events that carry their own time
 * stamps.
 */
import { createRef } from 'react';
import { Text } from 'react-native';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { pressBack } from '../reactNative/backHandler';
import { SheetView, type SheetViewHandle } from './sheetView';

const user = userEvent.setup();

function openSheet(dismissible: boolean) {
  const onSheetDismiss = vi.fn();
  const ref = createRef<SheetViewHandle>();
  const sheet = render(
    <SheetView ref={ref} fittedSheetParams={{ dismissible }} onSheetDismiss={onSheetDismiss}>
      <Text>Metronome</Text>
    </SheetView>,
  );
  // The backdrop is found by its position, so it has to remain the first child of the layer.
  const backdrop = screen.getByTestId('device-sheet').firstElementChild!;
  // `dismiss` reads the ref when it's called, because the handle can be replaced by a later
  // render.
  return { onSheetDismiss, backdrop, dismiss: () => ref.current?.dismiss(), unmount: sheet.unmount };
}

describe('SheetView', () => {
  test.each(['back', 'backdrop', 'code'])('calls onSheetDismiss once after closing (closed by: %s)', async (method) => {
    const { onSheetDismiss, backdrop, dismiss } = openSheet(true);
    const closeActions: Record<string, () => unknown> = {
      back: pressBack,
      backdrop: () => user.click(backdrop),
      code: dismiss,
    };
    await closeActions[method]!();
    // Closing has only begun here. The callback has to wait for the animation.
    expect(onSheetDismiss).not.toHaveBeenCalled();
    // Further attempts during the animation must not lead to a second call.
    dismiss();
    pressBack();
    await user.click(backdrop);
    await waitFor(() => expect(onSheetDismiss).toHaveBeenCalled());
    dismiss();
    expect(onSheetDismiss).toHaveBeenCalledTimes(1);
  });

  test('stays open when the button that opens it is double-clicked', () => {
    const { onSheetDismiss, backdrop } = openSheet(true);
    vi.useFakeTimers();
    // `detail: 2` marks the second click of a double-click. It lands on the backdrop if the first
    // click has just opened the sheet.
    fireEvent.click(backdrop, { detail: 2 });
    vi.runAllTimers();
    vi.useRealTimers();
    expect(onSheetDismiss).not.toHaveBeenCalled();
  });

  test('can only be closed by code if it isn’t dismissible', async () => {
    const { onSheetDismiss, backdrop, dismiss } = openSheet(false);
    vi.useFakeTimers();
    pressBack();
    backdrop.dispatchEvent(new MouseEvent('click', { bubbles: true }));
    vi.runAllTimers();
    expect(onSheetDismiss).not.toHaveBeenCalled();
    // `act` makes React run the effect that starts the closing timer. Otherwise, there might be no
    // timer to run yet.
    act(dismiss);
    vi.runAllTimers();
    vi.useRealTimers();
    expect(onSheetDismiss).toHaveBeenCalledTimes(1);
  });
});

describe('Dragging a SheetView', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  /** Drags in steps of `across` and `down` px that take `stepDuration` ms each. The sheet is 844px high. */
  function drag(target: Element, { down = 0, across = 0, steps = 4, stepDuration = 200, pointerType = 'touch' }) {
    const getPointerAt = (step: number) => ({
      pointerId: 1,
      pointerType,
      isPrimary: true,
      button: 0,
      clientX: 100 + across * step,
      clientY: 100 + down * step,
    });
    const send = (type: string, step: number) => {
      const event = new PointerEvent(type, { bubbles: true, ...getPointerAt(step) });
      // An event's `timeStamp` is read-only, so an own property has to cover it. The drag code
      // calculates the speed from it.
      Object.defineProperty(event, 'timeStamp', { value: 1000 + step * stepDuration });
      fireEvent(target, event);
    };
    send('pointerdown', 0);
    for (let step = 1; step <= steps; step++) send('pointermove', step);
    // Has the time and position of the last movement, so the pointer doesn't count as having
    // stopped before the release.
    send('pointerup', steps);
    vi.runAllTimers();
  }

  // Closing takes more than a third of the height, 844 / 3 ≈ 281px, or more than 0.4px/ms. Four
  // steps of 80px make 320px, which is enough, but 4 × 50 = 200px isn't. At 16ms per step, 50px is
  // about 3.1px/ms and counts as a fling. The mouse that slips by 9px stays below its threshold of
  // 10px.
  test.each([
    ['a long way down closes it', { down: 80 }, 1],
    ['a short way down doesn’t close it', { down: 50 }, 0],
    ['a short way down at high speed closes it', { down: 50, stepDuration: 16 }, 1],
    ['up doesn’t close it', { down: -80 }, 0],
    ['sideways doesn’t close it', { across: 80, down: 60 }, 0],
    ['by a click that slips doesn’t close it', { down: 9, steps: 1, stepDuration: 16, pointerType: 'mouse' }, 0],
  ])('%s', (_, movement, dismissCount) => {
    const { onSheetDismiss } = openSheet(true);
    drag(screen.getByText('Metronome'), movement);
    expect(onSheetDismiss).toHaveBeenCalledTimes(dismissCount);
  });

  test('by a list only closes it if the list is scrolled to the top', () => {
    const { onSheetDismiss } = openSheet(true);
    const list = screen.getByText('Metronome');
    list.scrollTop = 40;
    drag(list, { down: 100 });
    expect(onSheetDismiss).not.toHaveBeenCalled();
    list.scrollTop = 0;
    drag(list, { down: 100 });
    expect(onSheetDismiss).toHaveBeenCalledTimes(1);
  });

  test('doesn’t close it if it isn’t dismissible', () => {
    const { onSheetDismiss } = openSheet(false);
    // These 400px would close a dismissible sheet.
    drag(screen.getByText('Metronome'), { down: 100 });
    expect(onSheetDismiss).not.toHaveBeenCalled();
  });
});
