import { Dimensions, PixelRatio } from 'react-native';
import { device } from './device';

const isIos = device.systemName === 'iOS';
const { width, height } = Dimensions.get('window');

/** Information about the device, read once at the start. For the current window size, use `useWindowDimensions`. */
export const platform = {
  isAndroid: !isIos,
  isIos,
  isTablet: device.isTablet,
  isPhoneX: false,
  isBigPhone: !device.isTablet && Math.max(width, height) >= 736,
  deviceModel: device.model,
  deviceModelId: device.modelId,
  pixelRatio: PixelRatio.get(),
  select: <Value>(table: { android: Value; ios: Value }) => (isIos ? table.ios : table.android),
  buildNumber: device.buildNumber,
  /** Size of the memory in GiB. */
  memory: device.totalMemory / 2 ** 30,
  majorVersionIOS: isIos ? parseInt(device.systemVersion, 10) : undefined,
};
