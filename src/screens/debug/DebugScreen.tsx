import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { debugThunks } from '@/modules/debug/debugThunks';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useActions, useValues } from '@/store';
import { AppText, colors, CommonTouchable } from '@/ui';
import { IconTouchable } from './controls/IconTouchable';

interface FramedButtonProps {
  text: string;
  onPress: () => void;
  onShare?: () => void;
}

const FramedButton = ({ text, onPress, onShare }: FramedButtonProps) => (
  <View style={styles.frame}>
    <CommonTouchable onPress={onPress} style={styles.button}>
      <AppText font="f16w400vf" rawText={text} />
    </CommonTouchable>
    {onShare && <IconTouchable icon="shareIos" label={`Share ${text}`} onPress={onShare} />}
  </View>
);

/** Shows how many events and requests are logged, and links to both lists. */
export default function DebugScreen() {
  const { navigate } = useAppNavigation();
  const [events, requests] = useValues([debugStoreChunk.props.getAnalytics, debugStoreChunk.props.getApi]);
  const { reset, setIsEnabled, shareAllEvents, shareAllRequest } = useActions({
    ...debugStoreChunk.actions,
    ...debugThunks,
  });

  // Turn logging on again, because the button that opens this screen has paused it.
  useEffect(() => () => void setIsEnabled(true), [setIsEnabled]);

  return (
    <View style={styles.page}>
      <FramedButton
        text={`Analytics: ${events.length}`}
        onPress={() => navigate(Screen.debugAnalytics)}
        onShare={() => void shareAllEvents()}
      />
      <FramedButton
        text={`Api: ${requests.length}`}
        onPress={() => navigate(Screen.debugApi)}
        onShare={() => void shareAllRequest()}
      />
      <FramedButton text="Reset" onPress={reset} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, backgroundColor: colors.white },
  frame: {
    flexDirection: 'row',
    alignItems: 'center',
    width: 240,
    borderWidth: 1,
    borderColor: colors.gray200,
    borderRadius: 8,
  },
  button: { flex: 1, alignItems: 'center', justifyContent: 'center', height: 48 },
});
