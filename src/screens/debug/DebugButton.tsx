import { Image, StyleSheet } from 'react-native';
import { platform } from '@/core';
import { debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { useActions, useValues } from '@/store';
import { CommonTouchable, images } from '@/ui';

/** Opens the debug screens. Logging pauses while they are open. */
export function DebugButton() {
  const [isEnabled] = useValues([debugStoreChunk.props.getIsEnabled]);
  const { setIsEnabled } = useActions(debugStoreChunk.actions);
  if (!isEnabled) return null;

  const openDebugScreen = () => {
    setIsEnabled(false);
    NavigationService.navigate(Screen.debug);
  };
  return (
    <CommonTouchable accessibilityLabel="Debug" onPress={openDebugScreen} style={styles.button}>
      <Image source={images.bug} resizeMode="contain" style={styles.icon} />
    </CommonTouchable>
  );
}

const styles = StyleSheet.create({
  button: { position: 'absolute', right: 0, top: platform.isBigPhone ? 40 : 20, zIndex: 1 },
  icon: { width: 30, height: 30 },
});
