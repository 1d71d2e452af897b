/*
 * Renders an empty view at the bottom whose height follows the keyboard. Each keyboard event ends
 * in `updateSpace`, which animates the change, stores the space and tells the parent. The
 * listeners stay for the lifetime of the component, even while no view is rendered.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import {
  Dimensions,
  Keyboard,
  type KeyboardEvent,
  LayoutAnimation,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';

interface Props {
  /** Whether to add the height that the keyboard covers. Usually, that's 0, because the system shrinks the window. */
  handleAndroid?: boolean;
  topSpacing?: number;
  openedSpacing?: number;
  defaultBottomSpacing?: number;
  /** Whether to render the spacer. The callbacks are called in any case. */
  isEnabledView?: boolean;
  onToggle?: (space: number) => void;
  toggleVisible?: (isVisible: boolean) => void;
  style?: StyleProp<ViewStyle>;
}

export function KeyboardSpacer({
  handleAndroid = false,
  topSpacing = 0,
  openedSpacing = 0,
  defaultBottomSpacing = 0,
  isEnabledView = true,
  onToggle,
  toggleVisible,
  style,
}: Props) {
  const [space, setSpace] = useState(0);

  const updateSpace = (nextSpace: number, isVisible: boolean) => {
    // Animates the next layout, so it's configured together with the state change that causes it.
    LayoutAnimation.configureNext(animation);
    setSpace(nextSpace);
    onToggle?.(nextSpace);
    toggleVisible?.(isVisible);
  };
  // An effect event sees the latest props, so the listeners can be added just once and still use a
  // changed `topSpacing` or `onToggle`.
  const onShow = useEffectEvent(({ endCoordinates }: Partial<KeyboardEvent>) => {
    if (!endCoordinates) return;
    // `screenY` is the top edge of the keyboard: in a window with a height of 800, a keyboard that
    // starts at 500 covers 300.
    const coveredHeight = handleAndroid ? Dimensions.get('window').height - endCoordinates.screenY : 0;
    updateSpace(coveredHeight + topSpacing, true);
  });
  const onHide = useEffectEvent(() => updateSpace(0, false));

  useEffect(() => {
    const subscriptions = [
      Keyboard.addListener('keyboardDidShow', onShow),
      Keyboard.addListener('keyboardDidHide', onHide),
    ];
    return () => subscriptions.forEach((subscription) => subscription.remove());
  }, []);

  if (!isEnabledView) return null;
  // `openedSpacing` is only part of the height, not of the space passed to `onToggle`. If the
  // space is 0 despite an open keyboard, `defaultBottomSpacing` still applies.
  return (
    <View style={[styles.spacer, { height: space + (space > 0 ? openedSpacing : defaultBottomSpacing) }, style]} />
  );
}

const animation = {
  duration: 500,
  create: { duration: 300, type: LayoutAnimation.Types.easeInEaseOut, property: LayoutAnimation.Properties.opacity },
  update: { type: LayoutAnimation.Types.spring, springDamping: 200 },
};

const styles = StyleSheet.create({ spacer: { position: 'absolute', bottom: 0, left: 0, right: 0 } });
