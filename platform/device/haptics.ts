import { recordedInterface } from '../deviceHooks';

export const Haptics = recordedInterface('Haptics', {
  trigger: (_kind: 'impactLight') => void globalThis.navigator?.vibrate?.(10),
});
