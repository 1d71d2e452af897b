/*
 * Opens and closes a keyboard of 300 px with `setKeyboardHeight`, and checks the height of the
 * spacer and the calls of its callbacks.
 */
import { act, render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { setKeyboardHeight } from '@platform/reactNative/keyboard';
import { KeyboardSpacer } from './KeyboardSpacer';

const getHeight = (element: Element | null) => (element as HTMLElement).style.height;

// The spacer is 16 px high while closed. When opened, it stays at 16 by default because no space
// is added, `handleAndroid` gives 300 + 8 = 308, and a top spacing of 12 makes that 320.
test.each([
  ['ignores the height of the keyboard by default', {}, '16px'],
  ['makes room for the keyboard with handleAndroid', { handleAndroid: true }, '308px'],
  ['adds the top spacing to the height of the keyboard', { handleAndroid: true, topSpacing: 12 }, '320px'],
])('a keyboard spacer %s', (_, props, openedHeight) => {
  const { container } = render(<KeyboardSpacer openedSpacing={8} defaultBottomSpacing={16} {...props} />);
  expect(getHeight(container.firstElementChild)).toBe('16px');
  act(() => setKeyboardHeight(300));
  expect(getHeight(container.firstElementChild)).toBe(openedHeight);
  act(() => setKeyboardHeight(0));
  expect(getHeight(container.firstElementChild)).toBe('16px');
});

test('a disabled keyboard spacer renders nothing, but still calls its callbacks', () => {
  const onToggle = vi.fn<(space: number) => void>();
  const toggleVisible = vi.fn<(isVisible: boolean) => void>();
  const { container, unmount } = render(
    <KeyboardSpacer isEnabledView={false} handleAndroid onToggle={onToggle} toggleVisible={toggleVisible} />,
  );
  act(() => setKeyboardHeight(300));
  act(() => setKeyboardHeight(0));
  expect(container.childElementCount).toBe(0);
  expect(onToggle.mock.calls).toEqual([[300], [0]]);
  expect(toggleVisible.mock.calls).toEqual([[true], [false]]);

  // Unmounting has to remove the listeners, so opening the keyboard once more must not add a third
  // call.
  unmount();
  setKeyboardHeight(300);
  expect(onToggle).toHaveBeenCalledTimes(2);
});
