import { findControls } from './controls';

/** Screens and dialogs that know a better place have put the focus there by then. */
const patience = 100;

let stopWatching = () => {};

function getAncestors(element: Element): Element[] {
  const { parentElement } = element;
  return parentElement && parentElement !== document.body ? [parentElement, ...getAncestors(parentElement)] : [];
}

/**
 * A button that was pressed by a key may go away, or be disabled for a while, and the browser drops the focus then.
 * It returns to the button, or goes to the first control of what stood around it.
 */
export function watchPressedControl({ target }: KeyboardEvent) {
  stopWatching();
  if (!(target instanceof HTMLButtonElement)) return;
  const button = target;
  const ancestors = getAncestors(button);
  let timer: ReturnType<typeof setTimeout> | undefined;

  function rescue() {
    timer = undefined;
    if (document.activeElement !== document.body) return;
    const places = button.isConnected ? [button] : ancestors;
    const place = places.find((element) => findControls(element).length > 0);
    if (!place) return;
    findControls(place)[0]!.focus({ preventScroll: true });
    // What is about to fade in takes no focus yet.
    if (document.activeElement === document.body) timer = setTimeout(rescue, patience);
  }

  const observer = new MutationObserver(() => (timer ??= setTimeout(rescue, patience)));
  observer.observe(document.body, { subtree: true, childList: true, attributeFilter: ['disabled'] });
  stopWatching = () => {
    observer.disconnect();
    clearTimeout(timer);
  };
}

export const forgetPressedControl = () => stopWatching();
