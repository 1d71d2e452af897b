import { Dimensions, PixelRatio } from 'react-native';
import { platform } from '@/core';

const { width: windowWidth, height: windowHeight } = Dimensions.get('window');

const smallPhones = ['iPhone 5', 'iPhone 5s', 'iPhone 5c', 'iPhone SE'];

export const isSmallScreenAndroid = platform.isAndroid && platform.pixelRatio <= 2.5;
export const isSmallScreenIos = smallPhones.includes(platform.deviceModel) || platform.deviceModelId === 'iPhone8,4';
export const isSmallScreenDevice = isSmallScreenAndroid || isSmallScreenIos;
export const isSmallScreenIOSTablet = /^iPad Mini|9\.7-inch$/.test(platform.deviceModel);

/** Returns the factor by which sizes are scaled on a type of device. */
export function getSizeFactor(device: { isSmallTablet: boolean; isTablet: boolean; isSmallPhone: boolean }) {
  if (device.isSmallTablet) return 1.2;
  if (device.isTablet) return 1.4;
  return device.isSmallPhone ? 0.8 : 1;
}

const factor = getSizeFactor({
  isSmallTablet: isSmallScreenIOSTablet,
  isTablet: platform.isTablet,
  isSmallPhone: isSmallScreenDevice,
});

export const getResponsiveSize = (size: number) => (platform.isTablet ? size * 1.5 : size);

/** Scales a spacing, width or font size to the device: up on tablets, down on small phones. */
export const getResponsiveSizeExtended = (size: number) => size * factor;

/** Scales a size with the aspect ratio of the window, and rounds it. */
export const normalizeSize = (size: number) =>
  Math.round(PixelRatio.roundToNearestPixel(size * (windowWidth / windowHeight) * 2));

/** Converts a percentage of the window's width or height to points. Accepts 50, "50" and "50%". */
export function responsiveSize(percent: number | string, dimension: 'width' | 'height' = 'width') {
  const fullSize = dimension === 'width' ? windowWidth : windowHeight;
  return PixelRatio.roundToNearestPixel((fullSize * parseFloat(String(percent))) / 100);
}
