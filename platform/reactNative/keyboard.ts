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

/** Simulates an on-screen keyboard of this height in px. 0 hides it. */
export const setKeyboardHeight = (height: number) => emit(height > 0 ? 'keyboardDidShow' : 'keyboardDidHide', height);

function followFocus() {
  let hiding: ReturnType<typeof setTimeout> | undefined;
  const hideUnlessWriting = () => isVisible && !isTextField(document.activeElement) && emit('keyboardDidHide', 0);

  window.addEventListener('focusin', ({ target }) => {
    if (!isTextField(target)) return;
    clearTimeout(hiding);
    // The height is 0, because the page shrinks and the keyboard covers none of it.
    emit('keyboardDidShow', 0);
    keepFieldInView(target);
  });
  window.addEventListener('focusout', ({ target }) => {
    if (!isTextField(target)) return;
    clearTimeout(hiding);
    // Wait, because hiding the keyboard changes the layout. If a press has moved the focus, it could miss its target.
    hiding = setTimeout(hideUnlessWriting, 250);
  });
  // If a field loses the focus while the window is inactive, no event fires. So check when the window becomes active
  // again.
  window.addEventListener('focus', hideUnlessWriting);
}

/**
 * Fits the page into the visible area above the keyboard. Safari needs this, because its keyboard covers the page and
 * may also push it up. Most browsers shrink the page themselves, as `interactive-widget` requests.
 */
function makeRoom({ height, offsetTop, scale }: VisualViewport) {
  const hidden = Math.round(document.documentElement.clientHeight - height * scale);
  const { style } = document.body;
  style.height = hidden > 0 ? `calc(100% - ${hidden}px)` : '';
  // The transform also makes modals fill the body instead of the window.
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
