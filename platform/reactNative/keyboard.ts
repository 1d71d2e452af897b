import type { KeyboardEvent, KeyboardEventName } from 'react-native';
import { windowSize } from '../device/windowSize';
import { createListeners } from '../listeners';
import { startParameters } from '../startParameters';
import { isTextField } from './textFields';

const channels = new Map<KeyboardEventName, ReturnType<typeof createListeners<[event: KeyboardEvent]>>>();

function channel(name: KeyboardEventName) {
  const known = channels.get(name) ?? createListeners<[event: KeyboardEvent]>();
  channels.set(name, known);
  return known;
}

let isVisible = false;
let current = coordinates(0);

function coordinates(height: number) {
  const window = windowSize();
  return { screenX: 0, screenY: window.height - height, width: window.width, height };
}

function emit(name: 'keyboardDidShow' | 'keyboardDidHide', height: number) {
  const event = {
    duration: 0,
    easing: 'keyboard',
    startCoordinates: current,
    endCoordinates: coordinates(height),
    isEventFromThisApp: true,
  } satisfies KeyboardEvent;
  isVisible = name === 'keyboardDidShow';
  current = event.endCoordinates;
  if (startParameters.platform === 'ios') channel('keyboardWillChangeFrame').emit(event);
  channel(name).emit(event);
}

/** An on-screen keyboard of this height; 0 takes it away. */
export const setKeyboard = (height: number) => emit(height > 0 ? 'keyboardDidShow' : 'keyboardDidHide', height);

/** What an on-screen keyboard takes from the window; nothing on a desktop. */
const coveredHeight = () => Math.max(0, Math.round(innerHeight - (window.visualViewport?.height ?? innerHeight)));

function followFocus() {
  let hiding: ReturnType<typeof setTimeout> | undefined;

  window.addEventListener('focusin', ({ target }) => {
    if (!isTextField(target)) return;
    clearTimeout(hiding);
    emit('keyboardDidShow', coveredHeight());
  });
  window.addEventListener('focusout', ({ target }) => {
    if (!isTextField(target)) return;
    clearTimeout(hiding);
    // A press that takes the focus still meets the layout it was aimed at.
    hiding = setTimeout(() => emit('keyboardDidHide', 0), 250);
  });
  window.visualViewport?.addEventListener('resize', () => {
    if (isVisible && coveredHeight() !== current.height) emit('keyboardDidShow', coveredHeight());
  });
}

if (globalThis.document) followFocus();

export const Keyboard = {
  addListener: (name: KeyboardEventName, listener: (event: KeyboardEvent) => void) => ({
    remove: channel(name).add(listener),
  }),
  removeAllListeners: (name: KeyboardEventName) => void channels.delete(name),
  isVisible: () => isVisible,
  metrics: () => (isVisible ? current : undefined),
  dismiss() {
    const focused = globalThis.document?.activeElement;
    if (isTextField(focused)) focused.blur();
  },
  scheduleLayoutAnimation() {},
};
