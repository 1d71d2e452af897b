import type { TextStyle } from 'react-native';
import { platform } from '@/core';

/** Medium and semibold text of the system's face that looks alike on both platforms. */
export const fontWeight600Android: TextStyle = { fontFamily: 'sans-serif-medium', fontWeight: 'normal' };

export const fontWeight500: TextStyle = platform.isAndroid
  ? { fontFamily: 'sans-serif-medium', fontWeight: '500' }
  : { fontWeight: '500' };

export const fontWeight600: TextStyle = platform.isAndroid ? fontWeight600Android : { fontWeight: '600' };
