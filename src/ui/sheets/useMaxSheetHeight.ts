import { StatusBar, useWindowDimensions } from 'react-native';
import { useAppSafeArea } from '../layout/safeArea';

/** Returns the maximum height of a sheet, which can reach up to the status bar. */
export function useMaxSheetHeight() {
  const { height } = useWindowDimensions();
  const { top } = useAppSafeArea({ top: StatusBar.currentHeight ?? 0 });
  return height - top;
}
