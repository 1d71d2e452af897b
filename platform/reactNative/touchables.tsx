import type { ComponentProps, KeyboardEvent, ReactNode } from 'react';
import {
  type Insets,
  Pressable as WebPressable,
  TouchableOpacity as WebTouchableOpacity,
  View,
} from 'react-native-web';

/** An invisible area around a small control that makes it easier to press. */
function HitSlop({ size }: { size: Insets | number | null | undefined }) {
  if (!size) return null;
  const {
    top = 0,
    bottom = 0,
    left = 0,
    right = 0,
  } = typeof size === 'number' ? { top: size, bottom: size, left: size, right: size } : size;
  return <View style={{ position: 'absolute', zIndex: -1, top: -top, bottom: -bottom, left: -left, right: -right }} />;
}

function pressOnSpace(event: KeyboardEvent<HTMLElement>) {
  if (event.key !== ' ' || event.target !== event.currentTarget) return;
  event.preventDefault();
  if (!event.repeat) event.currentTarget.click();
}

/** Returns props that let the space bar press a checkbox or radio button. react-native-web only supports buttons. */
const getSpaceBarProps = ({ role, accessibilityRole }: { role?: string; accessibilityRole?: string }) =>
  ['checkbox', 'radio'].includes(role ?? accessibilityRole ?? '') && { onKeyDownCapture: pressOnSpace };

/**
 * Returns an explicit `tabIndex`. If a button has none, react-native-web sets it to -1 when a closing modal returns the
 * focus to the button, and Tab skips it from then on.
 */
const getTabStopProps = ({ focusable, disabled }: { focusable?: boolean; disabled?: boolean | null }) =>
  ({ tabIndex: focusable === false || disabled ? -1 : 0 }) as const;

export function TouchableOpacity({ hitSlop, children, ...rest }: ComponentProps<typeof WebTouchableOpacity>) {
  return (
    <WebTouchableOpacity {...getTabStopProps(rest)} {...rest} {...getSpaceBarProps(rest)}>
      <HitSlop size={hitSlop} />
      {children}
    </WebTouchableOpacity>
  );
}

/** Without `onPress`, react-native-web wouldn't call `onPressIn` for presses shorter than 50 ms. */
const ignorePress = () => {};

export function Pressable({ hitSlop, children, ...rest }: ComponentProps<typeof WebPressable>) {
  const withSlop = (content: ReactNode) => (
    <>
      <HitSlop size={hitSlop} />
      {content}
    </>
  );
  return (
    <WebPressable onPress={ignorePress} {...getTabStopProps(rest)} {...rest} {...getSpaceBarProps(rest)}>
      {typeof children === 'function' ? (state) => withSlop(children(state)) : withSlop(children)}
    </WebPressable>
  );
}

// Lets Enter open links within a text. These are spans, and browsers only support Enter for real links.
globalThis.document?.addEventListener('keydown', ({ key, target }) => {
  if (key === 'Enter' && target instanceof HTMLSpanElement && target.role === 'link') target.click();
});

/** Returns true if a screen, sheet or dialog covers the element. A `<dialog>` itself is always above the rest. */
const isCovered = (element: Element) =>
  !element.closest('dialog') && !!(element.closest('[inert]') ?? document.querySelector('dialog[open]'));

// If a long press has opened a screen or a dialog, releasing the finger must not press anything there.
globalThis.document?.addEventListener(
  'touchend',
  (event) => {
    if (event.cancelable && event.target instanceof Element && isCovered(event.target)) event.preventDefault();
  },
  { capture: true },
);
