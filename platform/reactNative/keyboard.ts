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
  const hideUnlessTyping = () => isVisible && !isTextField(document.activeElement) && emitEvent('keyboardDidHide', 0);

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

if (globalThis.document) syncKeyboardWithFocus();
const { visualViewport } = globalThis;
visualViewport?.addEventListener('resize', () => syncKeyboardWithHeight(visualViewport));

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
