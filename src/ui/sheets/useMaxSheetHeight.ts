import { StatusBar, useWindowDimensions } from 'react-native';
import { useAppSafeArea } from '../layout/safeArea';

/** A sheet may rise up to the status bar. */
export function useMaxSheetHeight() {
  const { height } = useWindowDimensions();
  const { top } = useAppSafeArea({ top: StatusBar.currentHeight ?? 0 });
  return height - top;
}
