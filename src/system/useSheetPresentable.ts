import { useEffect, useRef, useState } from 'react';
import { useNavigation } from '@react-navigation/native';
import { type AppEvents, appEventsEmitter } from './appEventsEmitter';

/** Opens a sheet on an app event. Ignores events while another screen covers this one. */
export function useSheetPresentable(event: keyof AppEvents) {
  const [isPresent, setPresent] = useState(false);
  const sheetRef = useRef<{ present: () => void; dismiss: () => void }>(null);
  const isFocused = useRef(true);
  const navigation = useNavigation();

  useEffect(() => {
    const removers = [
      navigation.addListener('focus', () => void (isFocused.current = true)),
      navigation.addListener('blur', () => void (isFocused.current = false)),
    ];
    return () => removers.forEach((remove) => remove());
  }, [navigation]);

  useEffect(() => {
    if (isPresent && isFocused.current) sheetRef.current?.present();
    if (isPresent && !isFocused.current) setPresent(false);
    return appEventsEmitter.on(event, () => setPresent(true));
  }, [event, isPresent]);

  return { isPresent, setPresent, sheetRef };
}
