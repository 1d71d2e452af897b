import { HardwareKeys } from '@platform';
import { createStateOutsideStore } from '@/store';

type Listener = Parameters<typeof HardwareKeys.onKeyUp>;

const keys = createStateOutsideStore('device', () => ({ listener: undefined as Listener | undefined }));

/**
 * Sets the app's only key listener. Returns a function that removes it, unless another one has replaced it: when the
 * user opens a screen, its listener may be set before the previous screen cleans up.
 */
export function listenToHardwareKeys(...listener: Listener) {
  keys.listener = listener;
  HardwareKeys.onKeyUp(...listener);
  return () => {
    if (keys.listener === listener) HardwareKeys.removeKeyUp();
  };
}
