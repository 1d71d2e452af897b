import type { HardwareKeyEvent } from '@platform';

/** Returns a key as the pedal settings store it: its Android key code or, if it has none, its name. */
export const getKeyCode = ({ keyCode, pressedKey }: HardwareKeyEvent) => (keyCode ? String(keyCode) : pressedKey);
