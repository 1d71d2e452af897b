import { HardwareKeys } from '@platform';
import { createModuleState } from '@/store';

type Listener = Parameters<typeof HardwareKeys.onKeyUp>;

const keys = createModuleState('device', () => ({ listener: undefined as Listener | undefined }));

/**
 * Hears the device's keys, alone, until somebody else does or the answered function is called. A screen that is left calls it
 * only after the next one has begun to hear them.
 */
export function listenToHardwareKeys(...listener: Listener) {
  keys.listener = listener;
  HardwareKeys.onKeyUp(...listener);
  return () => {
    if (keys.listener === listener) HardwareKeys.removeKeyUp();
  };
}
