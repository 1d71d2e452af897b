import { createListeners } from '../listeners';
import { isTextField } from '../reactNative/textFields';
import { getWindowSize } from './windowSize';

function isWiderThanHigh() {
  const { width, height } = getWindowSize();
  return width > height;
}

const turned = createListeners<[]>();
let isLandscape = isWiderThanHigh();
let { width } = getWindowSize();

globalThis.window?.addEventListener('resize', () => {
  // The keyboard takes height alone: that is no turn.
  const isKeyboard = getWindowSize().width === width && isTextField(document.activeElement);
  ({ width } = getWindowSize());
  if (isKeyboard || isWiderThanHigh() === isLandscape) return;
  isLandscape = !isLandscape;
  turned.emit();
});

/** Whether the window is wider than high, as a phone that lies on its side. */
export const windowOrientation = { isLandscape: () => isLandscape, onTurn: turned.add };
