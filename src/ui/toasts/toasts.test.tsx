/*
 * Tests toasts from the call of `showAlertNotification` to their removal, with the real host and
 * fake timers. Each test mounts the host, shows toasts and moves the clock, then reads the element
 * with the role `alert`. The handler and the waiting toast live in module variables, so they
 * outlast a single render, which the last test uses.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { NewAlertNotifications } from './NewAlertNotifications';
import { showAlertNotification, type Toast } from './showAlertNotification';

/**
 * With initial metrics, the provider renders its children at once instead of waiting for a
 * measurement of the window.
 */
const metrics = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 24, bottom: 0, left: 0, right: 0 } };
const mountHost = () =>
  render(
    <SafeAreaProvider initialMetrics={metrics}>
      <NewAlertNotifications />
    </SafeAreaProvider>,
  );
const showToast = (toast: Toast) => act(() => showAlertNotification(toast));
const advanceTime = (time: number) => act(() => void vi.advanceTimersByTime(time));
/**
 * Returns undefined if there is no toast. With an action, the result also contains the button's
 * label.
 */
const getToastText = () => screen.queryByRole('alert')?.textContent;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

describe('a toast', () => {
  test.each<[string, Toast, number]>([
    ['3 s by default', { title: 'Saved' }, 3000],
    ['its own duration', { title: 'Saved', expiresIn: 500 }, 500],
  ])('stays for %s', (_case, toast, lifetime) => {
    mountHost();
    showToast(toast);
    // Checks both sides of the limit: at 2999 ms the default toast is still there, and at 3000 ms
    // it's gone.
    advanceTime(lifetime - 1);
    expect(getToastText()).toBe('Saved');
    advanceTime(1);
    expect(getToastText()).toBeUndefined();
  });

  test('is replaced by the next one, which gets its own duration', () => {
    mountHost();
    showToast({ title: 'First', expiresIn: 1000 });
    advanceTime(500);
    showToast({ title: 'Second' });
    // This is 3499 ms after the first toast appeared. Its timer, due at 1000 ms, must not have
    // closed the second one.
    advanceTime(2999);
    expect(getToastText()).toBe('Second');
    advanceTime(1);
    expect(getToastText()).toBeUndefined();
  });

  test('has its text before its buttons, so that screen readers start with it', () => {
    mountHost();
    showToast({ title: 'Deleted', action: vi.fn() });
    const closeButton = screen.getByRole('button', { name: 'Close' });
    // The exact comparison also rules out that one element contains the other, which would add
    // another bit to the result.
    expect(screen.getByText('Deleted').compareDocumentPosition(closeButton)).toBe(Node.DOCUMENT_POSITION_FOLLOWING);
  });

  test('with an action stays until it is tapped outside the button', () => {
    const action = vi.fn();
    mountHost();
    showToast({ title: 'Deleted', action, expiresIn: 10 });
    advanceTime(60_000);
    fireEvent.click(screen.getByRole('button', { name: 'OK' }));
    expect(action).toHaveBeenCalledTimes(1);
    expect(getToastText()).toContain('Deleted');
    fireEvent.click(screen.getByRole('button', { name: 'Close' }));
    expect(getToastText()).toBeUndefined();
  });

  test('waits for its host to mount, unless another toast replaces it', () => {
    const { unmount } = mountHost();
    // Unmounting clears the handler, so the next two toasts have to wait. There is one place for a
    // waiting toast, and the later call overwrites the earlier one.
    unmount();
    showAlertNotification({ title: 'Lost' });
    showAlertNotification({ title: 'Kept' });
    mountHost();
    expect(getToastText()).toBe('Kept');
  });
});
