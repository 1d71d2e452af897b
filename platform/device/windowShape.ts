import { createListeners } from '../listeners';
import { isTextField } from '../reactNative/textFields';
import { windowSize } from './windowSize';

function isWiderThanHigh() {
  const { width, height } = windowSize();
  return width > height;
}

const turned = createListeners<[]>();
let isLandscape = isWiderThanHigh();
let { width } = windowSize();

globalThis.window?.addEventListener('resize', () => {
  // The keyboard takes height alone: that is no turn.
  const isKeyboard = windowSize().width === width && isTextField(document.activeElement);
  ({ width } = windowSize());
  if (isKeyboard || isWiderThanHigh() === isLandscape) return;
  isLandscape = !isLandscape;
  turned.emit();
});

/** Whether the window is wider than high, as a phone that lies on its side. */
export const windowShape = { isLandscape: () => isLandscape, onTurn: turned.add };
