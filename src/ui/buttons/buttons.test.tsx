/*
 * Renders the buttons into a DOM and checks what a user would notice: opacity, colors, accessible
 * names, presses and the progress ring. Haptic feedback is replaced by a mock. That mock and
 * `onPress` are shared by all tests, so their calls are cleared before each one.
 */
import { type ReactElement } from 'react';
import { fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { CircleButton } from './CircleButton';
import { CircleIconButton } from './CircleIconButton';
import { CircularProgress } from './CircularProgress';
import { CommonTouchable } from './CommonTouchable';
import { FormButton } from './FormButton';
import { haptic } from './haptic';
import { LinkButton } from './LinkButton';
import { NavigationIconButton } from './NavigationIconButton';
import { PrimaryButton } from './PrimaryButton';
import { ThemedButton } from './ThemedButton';

// Vitest hoists this call above the imports, so the components and this file get the same mock.
// For that reason, the factory can't use variables declared below.
vi.mock('./haptic', () => ({ haptic: vi.fn() }));
const onPress = vi.fn();
beforeEach(() => {
  vi.mocked(haptic).mockClear();
  onPress.mockClear();
});

/**
 * Returns the root element, which also works for components that have no button role.
 */
const renderElement = (element: ReactElement) => render(element).container.firstElementChild as HTMLElement;
/**
 * `getByRole` throws unless there is exactly one button, so tests with several can't use this.
 */
const pressButton = () => userEvent.click(screen.getByRole('button'));

// The last two rows show that an explicit `activeOpacity` decides alone, whether or not there is
// an `onPress`.
test.each([
  ['is opaque if it has onPress', { onPress }, '1'],
  ['is dimmed without onPress', {}, '0.5'],
  ['is opaque without onPress if activeOpacity is set', { activeOpacity: 1 }, '1'],
  ['is dimmed if activeOpacity is 0', { activeOpacity: 0, onPress }, '0.5'],
])('a touchable %s', (_, props, opacity) => {
  expect(getComputedStyle(renderElement(<CommonTouchable {...props} />)).opacity).toBe(opacity);
});

test('a press triggers haptic feedback, unless isHapticEnabled is false', async () => {
  const { rerender } = render(<CommonTouchable onPress={onPress} />);
  await pressButton();
  rerender(<CommonTouchable onPress={onPress} isHapticEnabled={false} />);
  await pressButton();
  // Two presses but one vibration: the second press came after `isHapticEnabled` was turned off.
  expect(haptic).toHaveBeenCalledTimes(1);
  expect(onPress).toHaveBeenCalledTimes(2);
});

test('"disabled" blocks presses, "inactive" only changes the look', async () => {
  const { rerender } = render(<PrimaryButton text="Play" onPress={onPress} inactive />);
  expect(getComputedStyle(screen.getByRole('button')).backgroundColor).toBe(inactiveColor);
  await pressButton();
  expect(onPress).toHaveBeenCalledTimes(1);

  rerender(<PrimaryButton text="Play" onPress={onPress} disabled />);
  expect(getComputedStyle(screen.getByRole('button')).backgroundColor).not.toBe(inactiveColor);
  // `fireEvent` dispatches the click directly, without the `pointer-events` check of `userEvent`,
  // so the component itself has to ignore it. The count stays at 1 from the earlier press.
  fireEvent.click(screen.getByRole('button'));
  expect(onPress).toHaveBeenCalledTimes(1);
});
/**
 * Declared after the test that uses it, which works because test callbacks run once the whole
 * module has been evaluated. It's compared as a string, so the format matters too.
 */
const inactiveColor = 'rgba(229, 231, 235, 1.00)';

test('a loading button has a spinner instead of its text, but keeps its accessible name', () => {
  render(<PrimaryButton text="Play" loading onPress={onPress} />);
  const button = screen.getByRole('button', { name: 'Play' });
  expect(button.textContent).toBe('');
  // Without a gap in the ring, you couldn't see it turn.
  const ring = getComputedStyle(button.lastElementChild!);
  expect(ring.borderRightColor).not.toBe(ring.borderLeftColor);
});

test('a form button ignores presses while loading', () => {
  const button = renderElement(<FormButton label="Sign in" isLoading onPress={onPress} />);
  fireEvent.click(button);
  expect(onPress).not.toHaveBeenCalled();
  // Half opacity shows that `CommonTouchable` received no `onPress`.
  expect(getComputedStyle(button).opacity).toBe('0.5');
});

test('a button with the scheme "disable" can still be pressed', async () => {
  render(<ThemedButton scheme="disable" text="Apply" onPress={onPress} />);
  await pressButton();
  expect(onPress).toHaveBeenCalledTimes(1);
});

test('icon buttons have accessible names', () => {
  render(
    <>
      <NavigationIconButton source="iosBackIcon" onPress={onPress} />
      <CircleIconButton appIcon="metronome" onPress={onPress} />
      <CircleIconButton appIcon="loopScore" accessibilityLabel="Loop" onPress={onPress} />
    </>,
  );
  // The names appear in render order. The first two buttons get theirs from the icon, the third
  // from its explicit label.
  expect(screen.getAllByRole('button').map((button) => button.getAttribute('aria-label'))).toEqual([
    'Go back',
    'Metronome',
    'Loop',
  ]);
});

test('an invisible navigation button can still be pressed', async () => {
  render(<NavigationIconButton svg="ic_search" isVisible={false} onPress={onPress} />);
  // The button is still found by its role, because opacity 0 doesn't remove anything from the
  // accessibility tree.
  await pressButton();
  expect(onPress).toHaveBeenCalledTimes(1);
});

// Guards against a missing text showing up as the word "undefined".
test('an upper-case link without a text is empty', () => {
  expect(renderElement(<LinkButton uppercase />).textContent).toBe('');
});

// At 0 percent there is no arc, so a single circle remains.
test.each([
  [0, 1],
  [25, 2],
  [100, 2],
])('a ring at %i percent consists of %i circle(s)', (percent, circleCount) => {
  expect(renderElement(<CircularProgress percent={percent} />).querySelectorAll('circle')).toHaveLength(circleCount);
});

test("a ring at 25 percent covers a quarter of the circle, starting at twelve o'clock", () => {
  const arc = renderElement(
    <CircularProgress percent={25} radius={50} progressRingWidth={2} clockwise={false} />,
  ).querySelectorAll('circle')[1];
  // The first two dash values are the arc's length and the full circumference. If the attribute is
  // missing, both become 0, and 0 / 0 is NaN, which fails the check below.
  const [length = 0, circumference = 0] = (arc?.getAttribute('stroke-dasharray') ?? '').split(/[ ,]+/).map(Number);
  expect(length / circumference).toBeCloseTo(0.25);
  // An SVG circle starts at three o'clock and runs clockwise. The rotation moves the start to the
  // top, and the flip, needed for `clockwise={false}`, reverses the direction.
  expect(arc?.getAttribute('transform')).toBe('rotate(-90) scale(1 -1)');
});

// Tells an unset `progress` from 0, which a plain truthiness check would confuse.
test('a circle button only has a ring if progress is set, even to 0', () => {
  expect(renderElement(<CircleButton onPress={onPress} />).querySelector('svg')).toBeNull();
  expect(renderElement(<CircleButton onPress={onPress} progress={0} />).querySelector('svg')).not.toBeNull();
});
