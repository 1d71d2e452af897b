import { HardwareKeys } from '@platform';
import { createModuleState } from '@/store';

type Listener = Parameters<typeof HardwareKeys.onKeyUp>;

const keys = createModuleState('device', () => ({ listener: undefined as Listener | undefined }));

/**
 * Replaces the app's only key listener. Returns a function that removes it, unless it has been replaced: when the user
 * opens another screen, the new one adds its listener before the old one cleans up.
 */
export function listenToHardwareKeys(...listener: Listener) {
  keys.listener = listener;
  HardwareKeys.onKeyUp(...listener);
  return () => {
    if (keys.listener === listener) HardwareKeys.removeKeyUp();
  };
}
