import type { TextStyle } from 'react-native';
import { platform } from '@/core';

// Medium (500) and semibold (600) weights of the system font that look alike on Android and iOS.
export const fontWeight600Android: TextStyle = { fontFamily: 'sans-serif-medium', fontWeight: 'normal' };

export const fontWeight500: TextStyle = platform.isAndroid
  ? { fontFamily: 'sans-serif-medium', fontWeight: '500' }
  : { fontWeight: '500' };

export const fontWeight600: TextStyle = platform.isAndroid ? fontWeight600Android : { fontWeight: '600' };
