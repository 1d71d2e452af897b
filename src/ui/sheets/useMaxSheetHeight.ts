import { StatusBar } from 'react-native';
import { useWindowDimensions } from '@/core';
import { useAppSafeArea } from '../layout/safeArea';

/** Returns the maximum height of a sheet, which can reach up to the status bar. */
export function useMaxSheetHeight() {
  const { height } = useWindowDimensions();
  const { top } = useAppSafeArea({ top: StatusBar.currentHeight ?? 0 });
  return height - top;
}
