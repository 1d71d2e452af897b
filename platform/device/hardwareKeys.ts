import { recordedInterface } from '../deviceHooks';
import { isTextField } from '../reactNative/textFields';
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

/** One slot for the whole app. */
let listener: ((event: HardwareKeyEvent) => void) | undefined;

/** A key was released: its name as browsers spell it, or the event as the app gets it. */
export const releaseKey = (key: string | HardwareKeyEvent) => listener?.(typeof key === 'string' ? toEvent(key) : key);

const isMovedByArrows = (target: EventTarget | null) =>
  target instanceof Element && target.matches('[role=slider], [role=radiogroup] *, input[type=range]');

/** Whether the focused control needs the key itself: to type, to move the caret or the slider, to choose. */
function isUsed({ key, target }: KeyboardEvent) {
  if (!isTextField(target)) return isMovedByArrows(target) && key.startsWith('Arrow');
  if (key.length === 1 || ['Backspace', 'Delete'].includes(key)) return true;
  if (key === 'Enter') return !(target instanceof HTMLInputElement);
  if (!key.startsWith('Arrow')) return false;
  const { value, selectionStart, selectionEnd } = target;
  const start = selectionStart ?? value.length;
  const end = selectionEnd ?? 0;
  const goesBack = key === 'ArrowLeft' || key === 'ArrowUp';
  return start < end || (goesBack ? start > 0 : end < value.length);
}

function listenToKeys() {
  /** Who hears of a key is settled when it goes down: by the time it's up, a field or a button has acted on it. */
  const hearers = new Map<string, typeof listener>();
  window.addEventListener(
    'keydown',
    (event) => void hearers.set(event.code, isUsed(event) ? undefined : listener),
    true,
  );
  window.addEventListener('keyup', ({ key, code }) => {
    const isOthers = hearers.has(code) && hearers.get(code) !== listener;
    if (key !== 'Escape' && key !== 'Tab' && !isOthers) releaseKey(key);
  });
}

if (globalThis.document) listenToKeys();

/** Page-turn pedals and keyboards. */
export const HardwareKeys = recordedInterface('HardwareKeys', {
  /** Takes the place of the listener before. */
  onKeyUp: (handler: (event: HardwareKeyEvent) => void) => void (listener = handler),
  removeKeyUp: () => void (listener = undefined),
});
