import type { HardwareKeyEvent } from '@platform';

/** How a key is written in the pedal's settings: Android's number of it, else its name. */
export const getKeyCode = ({ keyCode, pressedKey }: HardwareKeyEvent) => (keyCode ? String(keyCode) : pressedKey);
