import { createRef } from 'react';
import { Text } from 'react-native';
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { pressBack } from '../reactNative/backHandler';
import { SheetView, type SheetViewHandle } from './sheetView';

const user = userEvent.setup();

function open(dismissible: boolean) {
  const onSheetDismiss = vi.fn();
  const ref = createRef<SheetViewHandle>();
  const sheet = render(
    <SheetView ref={ref} fittedSheetParams={{ dismissible }} onSheetDismiss={onSheetDismiss}>
      <Text>Metronome</Text>
    </SheetView>,
  );
  const backdrop = screen.getByTestId('device-sheet').firstElementChild!;
  return { onSheetDismiss, backdrop, dismiss: () => ref.current?.dismiss(), unmount: sheet.unmount };
}

describe('SheetView', () => {
  test.each(['back', 'backdrop', 'code'])('closes by %s and tells it once, after it has gone', async (way) => {
    const { onSheetDismiss, backdrop, dismiss } = open(true);
    const ways: Record<string, () => unknown> = {
      back: pressBack,
      backdrop: () => user.click(backdrop),
      code: dismiss,
    };
    await ways[way]!();
    expect(onSheetDismiss).not.toHaveBeenCalled();
    dismiss();
    pressBack();
    await user.click(backdrop);
    await waitFor(() => expect(onSheetDismiss).toHaveBeenCalled());
    dismiss();
    expect(onSheetDismiss).toHaveBeenCalledTimes(1);
  });

  test('stays open for who has pressed twice to open it', () => {
    const { onSheetDismiss, backdrop } = open(true);
    vi.useFakeTimers();
    fireEvent.click(backdrop, { detail: 2 });
    vi.runAllTimers();
    vi.useRealTimers();
    expect(onSheetDismiss).not.toHaveBeenCalled();
  });

  test('is closed by code alone when the user may not', async () => {
    const { onSheetDismiss, backdrop, dismiss } = open(false);
    vi.useFakeTimers();
    pressBack();
    backdrop.dispatchEvent(new MouseEvent('click', { bubbles: true }));
    vi.runAllTimers();
    expect(onSheetDismiss).not.toHaveBeenCalled();
    dismiss();
    vi.runAllTimers();
    vi.useRealTimers();
    expect(onSheetDismiss).toHaveBeenCalledTimes(1);
  });
});

describe('SheetView under the finger', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  /** Moves a finger by steps of `across` and `down` px, each of which takes `pace` ms. The sheet is 844 high. */
  function drag(target: Element, { down = 0, across = 0, steps = 4, pace = 200 }) {
    const at = (step: number) => ({
      pointerId: 1,
      isPrimary: true,
      button: 0,
      clientX: 100 + across * step,
      clientY: 100 + down * step,
    });
    const send = (type: string, step: number) => {
      const event = new PointerEvent(type, { bubbles: true, ...at(step) });
      Object.defineProperty(event, 'timeStamp', { value: 1000 + step * pace });
      fireEvent(target, event);
    };
    send('pointerdown', 0);
    for (let step = 1; step <= steps; step++) send('pointermove', step);
    send('pointerup', steps);
    vi.runAllTimers();
  }

  test.each([
    ['a long way', { down: 80 }, 1],
    ['a short way', { down: 50 }, 0],
    ['a short way, but thrown', { down: 50, pace: 16 }, 1],
    ['up', { down: -80 }, 0],
    ['aside', { across: 80, down: 60 }, 0],
  ])('dragged %s', (_way, movement, closings) => {
    const { onSheetDismiss } = open(true);
    drag(screen.getByText('Metronome'), movement);
    expect(onSheetDismiss).toHaveBeenCalledTimes(closings);
  });

  test('leaves the movement to a list that is not at its top', () => {
    const { onSheetDismiss } = open(true);
    const list = screen.getByText('Metronome');
    list.scrollTop = 40;
    drag(list, { down: 100 });
    expect(onSheetDismiss).not.toHaveBeenCalled();
    list.scrollTop = 0;
    drag(list, { down: 100 });
    expect(onSheetDismiss).toHaveBeenCalledTimes(1);
  });

  test('stays where the user may not close it', () => {
    const { onSheetDismiss } = open(false);
    drag(screen.getByText('Metronome'), { down: 100 });
    expect(onSheetDismiss).not.toHaveBeenCalled();
  });
});
