import type { ComponentProps, KeyboardEvent, ReactNode } from 'react';
import {
  type Insets,
  Pressable as WebPressable,
  TouchableOpacity as WebTouchableOpacity,
  View,
} from 'react-native-web';

/** An invisible edge around a small control that also takes presses. */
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

/** The library gives the space bar to buttons only, but choices are made with it too. */
const spaceBar = ({ role, accessibilityRole }: { role?: string; accessibilityRole?: string }) =>
  ['checkbox', 'radio'].includes(role ?? accessibilityRole ?? '') && { onKeyDownCapture: pressOnSpace };

/** Said outright: a button that says nothing is lost to Tab once a modal has given the focus back to it. */
const tabStop = ({ focusable, disabled }: { focusable?: boolean; disabled?: boolean | null }) =>
  ({ tabIndex: focusable === false || disabled ? -1 : 0 }) as const;

export function TouchableOpacity({ hitSlop, children, ...rest }: ComponentProps<typeof WebTouchableOpacity>) {
  return (
    <WebTouchableOpacity {...tabStop(rest)} {...rest} {...spaceBar(rest)}>
      <HitSlop size={hitSlop} />
      {children}
    </WebTouchableOpacity>
  );
}

export function Pressable({ hitSlop, children, ...rest }: ComponentProps<typeof WebPressable>) {
  const withSlop = (content: ReactNode) => (
    <>
      <HitSlop size={hitSlop} />
      {content}
    </>
  );
  return (
    <WebPressable {...tabStop(rest)} {...rest} {...spaceBar(rest)}>
      {typeof children === 'function' ? (state) => withSlop(children(state)) : withSlop(children)}
    </WebPressable>
  );
}

// A link within a text takes the focus, but the browser presses only its own kind of links.
globalThis.document?.addEventListener('keydown', ({ key, target }) => {
  if (key === 'Enter' && target instanceof HTMLSpanElement && target.role === 'link') target.click();
});

// A long press may open another screen. The finger that lifts must not press what has come to lie under it.
globalThis.document?.addEventListener(
  'touchend',
  (event) => {
    if (event.cancelable && event.target instanceof Element && event.target.closest('[inert]')) event.preventDefault();
  },
  { capture: true },
);
