import type { ComponentProps } from 'react';
import { type GestureResponderEvent, TouchableOpacity } from 'react-native';
import { haptic } from './haptic';

export interface CommonTouchableProps extends ComponentProps<typeof TouchableOpacity> {
  isHapticEnabled?: boolean;
}

/** Returns the opacity of an element that isn't being pressed. By default, it's dimmed if it has no `onPress`. */
function getRestingOpacity(activeOpacity: number | undefined, isPressable: boolean) {
  if (activeOpacity === undefined) return isPressable ? 1 : 0.5;
  return activeOpacity === 0 ? 0.5 : 1;
}

/** The app's standard touchable, which fades and vibrates briefly when pressed. */
export function CommonTouchable({
  activeOpacity,
  isHapticEnabled = true,
  onPress,
  style,
  ...rest
}: CommonTouchableProps) {
  const handlePress = (event: GestureResponderEvent) => {
    if (isHapticEnabled) haptic('impactLight');
    onPress?.(event);
  };
  return (
    <TouchableOpacity
      accessibilityRole={onPress && 'button'}
      focusable={!!onPress}
      {...rest}
      activeOpacity={activeOpacity ?? 0.8}
      onPress={onPress && handlePress}
      style={[style, { opacity: getRestingOpacity(activeOpacity, !!onPress) }]}
    />
  );
}
