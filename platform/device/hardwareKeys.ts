import { recordedInterface } from '../deviceHooks';
import { isComposing, isTextField } from '../reactNative/textFields';
import { startParameters } from '../startParameters';

export interface HardwareKeyEvent {
  /** Android's code of the key, 0 for keys beyond the table. iOS tells none. */
  keyCode?: number;
  pressedKey: string;
}

const keyCodes: Record<string, number> = {
  ArrowUp: 19,
  ArrowDown: 20,
  ArrowLeft: 21,
  ArrowRight: 22,
  ' ': 62,
  Enter: 66,
  PageUp: 92,
  PageDown: 93,
};

function codeOf(key: string) {
  if (/^\d$/.test(key)) return 7 + Number(key);
  if (/^[a-z]$/i.test(key)) return 29 + key.toLowerCase().charCodeAt(0) - 'a'.charCodeAt(0);
  return keyCodes[key] ?? 0;
}

const toEvent = (key: string): HardwareKeyEvent =>
  startParameters.platform === 'ios'
    ? { pressedKey: key.replace(/^Arrow(.*)/, 'UIKeyInput$1Arrow') }
    : { keyCode: codeOf(key), pressedKey: key };

interface Listener {
  hear: (event: HardwareKeyEvent) => void;
  hasUseFor: (event: HardwareKeyEvent) => boolean;
}

/** One slot for the whole app. */
let listener: Listener | undefined;

/** A key was released: its name as browsers spell it, or the event as the app gets it. */
export const releaseKey = (key: string | HardwareKeyEvent) =>
  listener?.hear(typeof key === 'string' ? toEvent(key) : key);

/** A browser leaves the focus on the button that a finger has pressed, and gives it the next key; a phone doesn't. */
let isFocusFromKeys = false;

const isMovedByArrows = (target: Element) => target.matches('[role=slider], [role=radiogroup] *, input[type=range]');
const isPressedByKeys = (target: Element) => target.matches(':is(a, button, [role]):not([aria-disabled=true])');

/** Whether the focused control needs the key itself: to type, to move the caret or the slider, to choose, to be pressed. */
function isUsed(event: KeyboardEvent, isBound: boolean) {
  const { key, target } = event;
  if (!isTextField(target)) {
    if (!(target instanceof Element) || (isBound && !isFocusFromKeys)) return false;
    if (key.startsWith('Arrow')) return isMovedByArrows(target);
    return (key === 'Enter' || key === ' ') && isBound && isPressedByKeys(target);
  }
  if (isComposing(event) || key.length === 1 || ['Backspace', 'Delete'].includes(key)) return true;
  if (key === 'Enter') return !(target instanceof HTMLInputElement);
  if (!key.startsWith('Arrow')) return false;
  const { value, selectionStart, selectionEnd } = target;
  const start = selectionStart ?? value.length;
  const end = selectionEnd ?? 0;
  const goesBack = key === 'ArrowLeft' || key === 'ArrowUp';
  return start < end || (goesBack ? start > 0 : end < value.length);
}

const isForBrowser = ({ key, altKey, ctrlKey, metaKey }: KeyboardEvent) =>
  key === 'Escape' || key === 'Tab' || altKey || ctrlKey || metaKey;

function listenToKeys() {
  /**
   * Who hears of a key is settled when it goes down: by the time it's up, a field or a button has acted on it. One that is
   * kept does nothing else than what it's bound to.
   */
  const pressed = new Map<string, { hearer?: Listener; isKept: boolean }>();
  /** Whether the last key can have moved the focus. So do sheets that open or close, but then nobody has come by keyboard. */
  let isMovingKey = false;

  function keepToListener(event: KeyboardEvent) {
    event.preventDefault();
    event.stopPropagation();
  }
  function release({ key, code }: KeyboardEvent) {
    const isOthers = pressed.has(code) && pressed.get(code)!.hearer !== listener;
    if (key && key !== 'Escape' && key !== 'Tab' && !isOthers) releaseKey(key);
  }

  window.addEventListener(
    'keydown',
    (event) => {
      // A form that fills itself in tells of keys without a name.
      if (!event.key) return;
      const isBound = !isForBrowser(event) && !!listener?.hasUseFor(toEvent(event.key));
      const isFree = !isUsed(event, isBound);
      // Enter sends what is written in a field, whoever else hears of it.
      const isKept = isBound && isFree && !isTextField(event.target);
      pressed.set(event.code, { hearer: isFree ? listener : undefined, isKept });
      isMovingKey = !isKept && /^(Tab|Arrow)/.test(event.key);
      if (isKept) keepToListener(event);
    },
    true,
  );
  window.addEventListener(
    'keyup',
    (event) => {
      if (!pressed.get(event.code)?.isKept) return;
      keepToListener(event);
      release(event);
    },
    true,
  );
  window.addEventListener('keyup', release);
  window.addEventListener('focusin', () => (isFocusFromKeys ||= isMovingKey));
  window.addEventListener('pointerdown', () => (isFocusFromKeys = isMovingKey = false), true);
}

if (globalThis.document) listenToKeys();

/** Page-turn pedals and keyboards. */
export const HardwareKeys = recordedInterface('HardwareKeys', {
  /** Takes the place of the listener before. A key that it has use for does nothing else, unless the focus has come by keyboard. */
  onKeyUp: (hear: Listener['hear'], hasUseFor: Listener['hasUseFor'] = () => false) =>
    void (listener = { hear, hasUseFor }),
  removeKeyUp: () => void (listener = undefined),
});
