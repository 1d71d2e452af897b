/*
 * Shows the plus icon that starts picking a score file. The parent decides what a long press does;
 * in `NavHeader` it shows the tooltip.
 */
import { StyleSheet } from 'react-native';
import { translate } from '@/locale';
import { pickAndOpenScoreFile } from '@/modules/score/fileManagerThunks';
import { AppIcon, CommonTouchable } from '@/ui';

/** Lets the user open a score file from the device. */
export function FileManagerButton({ onLongPress }: { onLongPress: () => void }) {
  // There's no text inside, so the label is what names the button for screen readers.
  return (
    <CommonTouchable
      accessibilityLabel={translate('tooltips.upload')}
      onPress={pickAndOpenScoreFile}
      onLongPress={onLongPress}
      style={styles.button}
    >
      <AppIcon icon="plusMd" style={styles.icon} />
    </CommonTouchable>
  );
}

const styles = StyleSheet.create({
  button: { height: 38, justifyContent: 'center', paddingEnd: 8 },
  icon: { width: 20, height: 20 },
});
