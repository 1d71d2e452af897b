import type { ComponentType } from 'react';
import { Dimensions } from 'react-native';
import { type EdgeInsets, useSafeAreaInsets } from 'react-native-safe-area-context';
import { deviceConstants, platform, useDimensions } from '@/core';
import { getResponsiveSize, getSizeFactor } from './responsiveSize';

const orientations = { PORTRAIT: 'portrait', LANDSCAPE: 'landscape' } as const;

/** Returns the current size, scale and orientation of the window. */
function getScreenData() {
  const { width, height, scale, fontScale } = Dimensions.get('window');
  return {
    width,
    height,
    scale,
    fontScale,
    orientation: width > height ? orientations.LANDSCAPE : orientations.PORTRAIT,
  };
}

const isPortrait = () => getScreenData().orientation === orientations.PORTRAIT;
const isLandscape = () => !isPortrait();

/** Returns the current size of the whole screen, not only of the window. */
function useScreenDimensions() {
  const screen = useDimensions('screen');
  return { ...screen, isLandscape: screen.width > screen.height };
}

function withSafeArea<Props extends object>(Component: ComponentType<Props & { insets: EdgeInsets }>) {
  return function WithSafeArea(props: Props & { insets?: EdgeInsets }) {
    return <Component insets={useSafeAreaInsets()} {...props} />;
  };
}

/** Factor for scaling sizes. Can differ from the one in `responsiveSize.ts`, which counts more phones as small. */
const factor = getSizeFactor({
  isSmallTablet: deviceConstants.isSmallScreenIOSTablet,
  isTablet: deviceConstants.isTablet,
  isSmallPhone: deviceConstants.isSmallScreenIos() || deviceConstants.isSmallScreenAndroid(),
});

export const screenMetrics = {
  orientations,
  getScreenData,
  isLandscape,
  isPortrait,
  useScreenDimensions,
  withSafeArea,
  getResponsiveSize,
  getResponsiveSizeExtended: (size: number) => size * factor,
  getResponsiveSizePortrait: (size: number) => (platform.isTablet && isPortrait() ? size * 1.5 : size),
};
