import type { ComponentType } from 'react';
import { PixelRatio as WebPixelRatio, View } from 'react-native-web';
import { startParameters } from '../startParameters';

/** Every native module is an interface of its own here, none is found by its name. */
export const NativeModules = {};
export const requireNativeComponent = (_name: string): ComponentType => View;

/** A browser's ratio is that of a desktop's display, and sizes that hang on it would shrink. */
export const PixelRatio: typeof WebPixelRatio = Object.assign(Object.create(WebPixelRatio), {
  get: () => startParameters.pixelRatio,
});

/** A view's handle is its element. The library's own throws, and the sheets warn of that for every text field. */
export const findNodeHandle = (view: unknown) => (view instanceof Element ? view : null);
