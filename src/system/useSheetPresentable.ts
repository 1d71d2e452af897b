import { useEffect, useRef, useState } from 'react';
import { useNavigation } from '@react-navigation/native';
import type { NativeBottomSheetRef } from '@/ui';
import { type AppEvents, appEventsEmitter } from './appEventsEmitter';

/** Opens a sheet on an app event. Ignores events while another screen covers this one. */
export function useSheetPresentable(event: keyof AppEvents) {
  const [isPresent, setPresent] = useState(false);
  const sheetRef = useRef<NativeBottomSheetRef>(null);
  const navigation = useNavigation();

  useEffect(() => {
    if (isPresent) sheetRef.current?.present();
  }, [isPresent]);

  useEffect(() => appEventsEmitter.on(event, () => navigation.isFocused() && setPresent(true)), [event, navigation]);

  return { isPresent, setPresent, sheetRef };
}
