import type { KeyboardEvent, KeyboardEventName } from 'react-native';
import { Dimensions } from 'react-native-web';
import { createListeners } from '../listeners';
import { startParameters } from '../startParameters';
import { keepFieldInView } from './fieldInView';
import { isTextField } from './textFields';

const listenersByEvent = new Map<KeyboardEventName, ReturnType<typeof createListeners<[event: KeyboardEvent]>>>();

function getListeners(name: KeyboardEventName) {
  const listeners = listenersByEvent.get(name) ?? createListeners<[event: KeyboardEvent]>();
  listenersByEvent.set(name, listeners);
  return listeners;
}

let isVisible = false;
let currentCoordinates = getCoordinates(0);

function getCoordinates(height: number) {
  const windowSize = Dimensions.get('window');
  return { screenX: 0, screenY: windowSize.height - height, width: windowSize.width, height };
}

function emitEvent(name: 'keyboardDidShow' | 'keyboardDidHide', height: number) {
  const event = {
    duration: 0,
    easing: 'keyboard',
    startCoordinates: currentCoordinates,
    endCoordinates: getCoordinates(height),
    isEventFromThisApp: true,
  } satisfies KeyboardEvent;
  isVisible = name === 'keyboardDidShow';
  currentCoordinates = event.endCoordinates;
  if (startParameters.platform === 'ios') getListeners('keyboardWillChangeFrame').emit(event);
  getListeners(name).emit(event);
}

/** Simulates an on-screen keyboard of this height in px. 0 hides it. */
export const setKeyboardHeight = (height: number) =>
  emitEvent(height > 0 ? 'keyboardDidShow' : 'keyboardDidHide', height);

function syncKeyboardWithFocus() {
  let hideTimer: ReturnType<typeof setTimeout> | undefined;
  function hideUnlessTyping() {
    if (!isVisible || isTextField(document.activeElement)) return;
    emitEvent('keyboardDidHide', 0);
    // Safari doesn't always report that its keyboard has closed, and may leave the page moved up.
    if (visualViewport) fitPage(visualViewport);
    if (visualViewport?.scale === 1) window.scrollTo(0, 0);
  }

  window.addEventListener('focusin', ({ target }) => {
    if (!isTextField(target)) return;
    clearTimeout(hideTimer);
    // The height is 0, because the page shrinks and the keyboard covers none of it.
    emitEvent('keyboardDidShow', 0);
    keepFieldInView(target);
  });
  window.addEventListener('focusout', ({ target }) => {
    if (!isTextField(target)) return;
    clearTimeout(hideTimer);
    // Wait, because hiding the keyboard changes the layout. If a press has moved the focus, it could miss its target.
    hideTimer = setTimeout(hideUnlessTyping, 250);
  });
  // If a field loses the focus while the window is inactive, no event fires. So check when the window becomes active
  // again.
  window.addEventListener('focus', hideUnlessTyping);
}

let visibleSize = { width: 0, height: 0 };

/**
 * Detects when the user closes the keyboard with Android's back button, or opens it again by tapping the field. The
 * field keeps the focus, so only the height of the page changes.
 */
function syncKeyboardWithHeight({ width, height, scale }: VisualViewport) {
  const previousSize = visibleSize;
  visibleSize = { width: Math.round(width * scale), height: Math.round(height * scale) };
  const growth = visibleSize.height - previousSize.height;
  if (visibleSize.width !== previousSize.width || !isTextField(document.activeElement)) return;
  if (growth > 100 && isVisible) emitEvent('keyboardDidHide', 0);
  if (growth < -100 && !isVisible) emitEvent('keyboardDidShow', 0);
}

/**
 * Fits the page into the visible area above the keyboard. Safari needs this, because its keyboard covers the page and
 * may also push it up. Most browsers shrink the page themselves, as `interactive-widget` requests.
 */
function fitPage({ height, offsetTop, scale }: VisualViewport) {
  // Without a keyboard, the two heights can differ for a moment while the user zooms with two fingers.
  const isTyping = isTextField(document.activeElement);
  const hiddenHeight = isTyping ? Math.round(document.documentElement.clientHeight - height * scale) : 0;
  const { style } = document.body;
  style.height = hiddenHeight > 0 ? `calc(100% - ${hiddenHeight}px)` : '';
  // The transform also makes modals fill the body instead of the window.
  style.transform = hiddenHeight > 0 ? `translateY(${offsetTop}px)` : '';
}

if (globalThis.document) syncKeyboardWithFocus();
const { visualViewport } = globalThis;
visualViewport?.addEventListener('resize', () => syncKeyboardWithHeight(visualViewport));
for (const eventName of ['resize', 'scroll'])
  visualViewport?.addEventListener(eventName, () => fitPage(visualViewport));

export const Keyboard = {
  addListener: (name: KeyboardEventName, listener: (event: KeyboardEvent) => void) => ({
    remove: getListeners(name).add(listener),
  }),
  removeAllListeners: (name: KeyboardEventName) => void listenersByEvent.delete(name),
  isVisible: () => isVisible,
  metrics: () => (isVisible ? currentCoordinates : undefined),
  dismiss() {
    const focusedElement = globalThis.document?.activeElement as HTMLElement | null | undefined;
    // While a screen reader focuses a search suggestion, the text field hasn't reported its blur yet.
    if (isTextField(focusedElement) || focusedElement?.matches('[role=option]')) focusedElement.blur();
  },
  scheduleLayoutAnimation() {},
};
