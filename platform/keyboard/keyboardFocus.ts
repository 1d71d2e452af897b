import { isComposing, isTextField } from '../reactNative/textFields';
import { pressArrow } from './arrowKeys';
import { findControlAt } from './controls';
import { giveFocus, watchHands } from './giveFocus';
import { forgetPressedControl, watchPressedControl } from './lostFocus';
import { pressTab } from './tabKey';

const isPlain = (event: KeyboardEvent) => !(event.altKey || event.ctrlKey || event.metaKey || event.defaultPrevented);

function onKeyDown(event: KeyboardEvent) {
  const { key, repeat, target } = event;
  const button = target instanceof HTMLButtonElement && target;
  // A key held down must not go on to press the button that the focus was handed to.
  if (repeat && key === 'Enter' && button) event.preventDefault();
  else if (button && (key === 'Enter' || key === ' ')) watchPressedControl(button, true);
  else forgetPressedControl();
  if (key === 'Tab' && isPlain(event) && !isComposing(event)) pressTab(event);
}

/**
 * Whoever comes back from a screen or a sheet, a screen reader first of all, goes on from what they have pressed. Not
 * every browser gives it the focus, and our lists don't let it.
 */
function onClick({ target }: MouseEvent) {
  const control = findControlAt(target);
  // A field keeps the focus for what one goes on to type.
  if (!control || isTextField(document.activeElement)) return;
  giveFocus(control);
  if (control instanceof HTMLButtonElement) watchPressedControl(control, false);
}

/** Lets a keyboard get about in an app that was laid out for fingers. */
export function guideKeyboardFocus() {
  watchHands();
  // On the way down: text fields keep a key to themselves on its way up.
  window.addEventListener('keydown', onKeyDown, true);
  window.addEventListener('keydown', (event) => isPlain(event) && pressArrow(event));
  window.addEventListener('pointerdown', forgetPressedControl, true);
  window.addEventListener('click', onClick, true);
}
