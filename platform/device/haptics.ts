import { createRecordedInterface } from '../deviceHooks';

export const Haptics = createRecordedInterface('Haptics', {
  trigger: (_kind: 'impactLight') => void globalThis.navigator?.vibrate?.(10),
});
