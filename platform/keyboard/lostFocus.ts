import { isTextField } from '../reactNative/textFields';
import { findControls } from './controls';
import { rememberControl } from './lastingControl';

/** Screens and dialogs that know a better place have put the focus there by then. */
const patience = 100;

let watched: HTMLButtonElement | undefined;
let stopWatching = () => {};

function getAncestors(element: Element): Element[] {
  const { parentElement } = element;
  return parentElement && parentElement !== document.body ? [parentElement, ...getAncestors(parentElement)] : [];
}

/**
 * A button that was pressed may go away, or be disabled for a while, and the browser drops the focus then.
 * It returns to the button, or goes to the nearest control of what stood around it.
 */
export function watchPressedControl(button: HTMLButtonElement, isByKey: boolean) {
  // A key presses by a click, too.
  if (watched === button && !isByKey) return;
  stopWatching();
  watched = button;
  const ancestors = getAncestors(button);
  const findAgain = rememberControl(button);
  let timer: ReturnType<typeof setTimeout> | undefined;
  // After a press by hand a text field would bring up its keyboard.
  const findPlaces = (area: Element) => findControls(area).filter((control) => isByKey || !isTextField(control));

  function rescue() {
    timer = undefined;
    if (document.activeElement !== document.body) return;
    const areas = button.isConnected ? [button] : ancestors;
    const places = areas.map(findPlaces).find(({ length }) => length > 0);
    // What a dialog has changed concerns the screen below, which sees to the focus itself.
    if (!places && !button.isConnected) document.dispatchEvent(new Event('close'));
    if (!places) return;
    findAgain(places)?.focus({ preventScroll: true });
    // What is about to fade in takes no focus yet.
    if (document.activeElement === document.body) timer = setTimeout(rescue, patience);
  }

  const observer = new MutationObserver(() => (timer ??= setTimeout(rescue, patience)));
  observer.observe(document.body, { subtree: true, childList: true, attributeFilter: ['disabled'] });
  stopWatching = () => {
    watched = undefined;
    observer.disconnect();
    clearTimeout(timer);
  };
}

export const forgetPressedControl = () => stopWatching();
