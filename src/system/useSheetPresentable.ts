import { useEffect, useRef, useState } from 'react';
import { useNavigation } from '@react-navigation/native';
import type { NativeBottomSheetRef } from '@/ui';
import { type AppEvents, appEventsEmitter } from './appEventsEmitter';

/** Opens a sheet on an app event. Ignores events while another screen covers this one. */
export function useSheetPresentable(eventName: keyof AppEvents) {
  const [isPresent, setPresent] = useState(false);
  const sheetRef = useRef<NativeBottomSheetRef>(null);
  const navigation = useNavigation();

  useEffect(() => {
    if (isPresent) sheetRef.current?.present();
  }, [isPresent]);

  useEffect(
    () => appEventsEmitter.on(eventName, () => navigation.isFocused() && setPresent(true)),
    [eventName, navigation],
  );

  return { isPresent, setPresent, sheetRef };
}
