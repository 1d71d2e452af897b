import { createListeners } from '../listeners';
import { isTextField } from '../reactNative/textFields';
import { getWindowSize } from './windowSize';

function isWiderThanHigh() {
  const { width, height } = getWindowSize();
  return width > height;
}

const listeners = createListeners<[]>();
let isLandscape = isWiderThanHigh();
let { width } = getWindowSize();

globalThis.window?.addEventListener('resize', () => {
  // An on-screen keyboard only changes the height. That doesn't count as turning the device.
  const isKeyboardResize = getWindowSize().width === width && isTextField(document.activeElement);
  ({ width } = getWindowSize());
  if (isKeyboardResize || isWiderThanHigh() === isLandscape) return;
  isLandscape = !isLandscape;
  listeners.emit();
});

/** Tells whether the window is in landscape, and calls listeners when that changes. */
export const windowOrientation = { isLandscape: () => isLandscape, onTurn: listeners.add };
