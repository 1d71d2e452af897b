import type { KeyboardEvent, KeyboardEventName } from 'react-native';
import { Dimensions } from 'react-native-web';
import { createListeners } from '../listeners';
import { startParameters } from '../startParameters';
import { keepFieldInView } from './fieldInView';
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
  const window = Dimensions.get('window');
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
export const setKeyboardHeight = (height: number) => emit(height > 0 ? 'keyboardDidShow' : 'keyboardDidHide', height);

function followFocus() {
  let hiding: ReturnType<typeof setTimeout> | undefined;
  const hideUnlessWriting = () => isVisible && !isTextField(document.activeElement) && emit('keyboardDidHide', 0);

  window.addEventListener('focusin', ({ target }) => {
    if (!isTextField(target)) return;
    clearTimeout(hiding);
    // It hides nothing: the page makes room for it.
    emit('keyboardDidShow', 0);
    keepFieldInView(target);
  });
  window.addEventListener('focusout', ({ target }) => {
    if (!isTextField(target)) return;
    clearTimeout(hiding);
    // A press that takes the focus still meets the layout it was aimed at.
    hiding = setTimeout(hideUnlessWriting, 250);
  });
  // In a window that is left the field keeps the keyboard. Should it lose it meanwhile, no event tells.
  window.addEventListener('focus', hideUnlessWriting);
}

/**
 * Most browsers shrink the page for the keyboard, as `interactive-widget` asks them to. Safari lays it over the page, and
 * may push the page up besides: there the page takes the place that can be seen.
 */
function makeRoom({ height, offsetTop, scale }: VisualViewport) {
  const hidden = Math.round(document.documentElement.clientHeight - height * scale);
  const { style } = document.body;
  style.height = hidden > 0 ? `calc(100% - ${hidden}px)` : '';
  // With a transform, modals too keep to the body instead of the window.
  style.transform = hidden > 0 ? `translateY(${offsetTop}px)` : '';
}

if (globalThis.document) followFocus();
const { visualViewport } = globalThis;
for (const change of ['resize', 'scroll']) visualViewport?.addEventListener(change, () => makeRoom(visualViewport));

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
