import { isComposing } from '../reactNative/textFields';
import { pressArrow } from './arrowKeys';
import { forgetPressedControl, watchPressedControl } from './lostFocus';
import { pressTab } from './tabKey';

const isPlain = (event: KeyboardEvent) => !(event.altKey || event.ctrlKey || event.metaKey || event.defaultPrevented);

function onKeyDown(event: KeyboardEvent) {
  // A key held down must not go on to press the button that the focus was handed to.
  if (event.repeat && event.key === 'Enter' && event.target instanceof HTMLButtonElement) event.preventDefault();
  else if (event.key === 'Enter' || event.key === ' ') watchPressedControl(event);
  else forgetPressedControl();
  if (event.key === 'Tab' && isPlain(event) && !isComposing(event)) pressTab(event);
}

/** Lets a keyboard get about in an app that was laid out for fingers. */
export function guideKeyboardFocus() {
  // On the way down: text fields keep a key to themselves on its way up.
  window.addEventListener('keydown', onKeyDown, true);
  window.addEventListener('keydown', (event) => isPlain(event) && pressArrow(event));
  window.addEventListener('pointerdown', forgetPressedControl, true);
}
