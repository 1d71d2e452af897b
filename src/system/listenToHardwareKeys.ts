import { HardwareKeys } from '@platform';

type ListenerArgs = Parameters<typeof HardwareKeys.onKeyUp>;

let currentArgs: ListenerArgs | undefined;

/**
 * Sets the app's only key listener. Returns a function that removes it, unless another one has replaced it: when the
 * user opens a screen, its listener may be set before the previous screen cleans up.
 */
export function listenToHardwareKeys(...args: ListenerArgs) {
  currentArgs = args;
  HardwareKeys.onKeyUp(...args);
  return () => {
    if (currentArgs === args) HardwareKeys.removeKeyUp();
  };
}
