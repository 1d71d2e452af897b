import { HardwareKeys } from '@platform';

type Listener = Parameters<typeof HardwareKeys.onKeyUp>;

let currentListener: Listener | undefined;

/**
 * Sets the app's only key listener. Returns a function that removes it, unless another one has replaced it: when the
 * user opens a screen, its listener may be set before the previous screen cleans up.
 */
export function listenToHardwareKeys(...listener: Listener) {
  currentListener = listener;
  HardwareKeys.onKeyUp(...listener);
  return () => {
    if (currentListener === listener) HardwareKeys.removeKeyUp();
  };
}
