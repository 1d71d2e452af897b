import { Haptics } from '@platform';

/** A short pulse under the finger, where the device has one and its owner allows it. */
export const haptic = (kind: 'impactLight' = 'impactLight') => Haptics.trigger(kind);
