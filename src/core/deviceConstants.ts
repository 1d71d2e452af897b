import { Dimensions } from 'react-native';
import { device } from './device';
import { platform } from './platform';

const { width, height } = Dimensions.get('window');

/** Information about the device and the initial size of its window, read once at the start. */
export const deviceConstants = {
  isTablet: platform.isTablet,
  isAndroid: platform.isAndroid,
  isIOS: platform.isIos,
  isPhoneX: platform.isPhoneX,
  systemName: device.systemName,
  systemVersion: device.systemVersion,
  deviceModel: device.model,
  deviceId: device.uniqueId,
  appBuild: device.buildNumber,
  appRelease: `${device.bundleId}@${device.appVersion}+${device.buildNumber}`,
  screenDimensions: { width, height },
  isSmallScreenIos: () => /^iPhone 5[sc]?$/.test(device.model) || device.modelId === 'iPhone8,4',
  isSmallScreenIOSTablet: /^iPad Mini|9\.7-inch$/.test(device.model),
  isSmallScreenAndroid: () => platform.pixelRatio <= 1.5,
  uppercaseAndroidText: (text?: string | null) => text?.toUpperCase() ?? '',
  isLandscapeOrientation: (orientation?: string | null) => !!orientation?.includes('LANDSCAPE'),
};
