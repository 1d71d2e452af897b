import { Haptics } from '@platform';

/** Vibrates briefly, if the device supports it and the user allows it. */
export const haptic = (kind: 'impactLight' = 'impactLight') => Haptics.trigger(kind);
