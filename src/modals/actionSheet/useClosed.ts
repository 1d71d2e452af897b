import { useAnimatedReaction } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useBottomSheet } from '@/ui';

/** For content of a gesture sheet: it has left the screen, even if it was closed before it stood open. */
export function useClosed(onClosed: () => void) {
  const { animatedIndex } = useBottomSheet();
  useAnimatedReaction(
    () => animatedIndex.get() === -1,
    (isClosed, wasClosed) => {
      if (isClosed && wasClosed === false) scheduleOnRN(onClosed);
    },
  );
}
