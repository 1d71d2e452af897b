import type { ComponentType } from 'react';
import { PixelRatio as WebPixelRatio, View } from 'react-native-web';
import { startParameters } from '../startParameters';

/** Always empty: the app imports native modules from `@platform` instead of looking them up by name. */
export const NativeModules = {};
export const requireNativeComponent = (_name: string): ComponentType => View;

/** Reports the pixel ratio of a phone. With the lower ratio of most desktop displays, some sizes would be too small. */
export const PixelRatio: typeof WebPixelRatio = Object.assign(Object.create(WebPixelRatio), {
  get: () => startParameters.pixelRatio,
});

/**
 * Returns the view's element. The same function in react-native-web throws an error, and the library for bottom sheets
 * would then log a warning for each text field.
 */
export const findNodeHandle = (view: unknown) => (view instanceof Element ? view : null);
