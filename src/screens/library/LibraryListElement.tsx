import { Image, StyleSheet, View } from 'react-native';
import { AppIcon, AppText, CommonTouchable, type IconName, images } from '@/ui';

interface Props {
  icon: IconName;
  title: string;
  text: string;
  onPress: () => void;
}

/** One of the user's lists. */
export const LibraryListElement = ({ icon, title, text, onPress }: Props) => (
  <CommonTouchable role="button" onPress={onPress} style={styles.row}>
    <AppIcon icon={icon} tint="text900" resizeMode="contain" style={styles.icon} />
    <View style={styles.texts}>
      <AppText rawText={title} oldColor="text900" style={styles.title} />
      <AppText rawText={text} oldColor="gray500" numberOfLines={2} style={styles.text} />
    </View>
    <Image source={images.iosForwardIcon} resizeMode="contain" style={styles.arrow} />
  </CommonTouchable>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 14, paddingVertical: 8 },
  icon: { width: 20, height: 19 },
  texts: { flex: 1 },
  title: { fontSize: 14, lineHeight: 21 },
  text: { fontSize: 12, lineHeight: 16 },
  arrow: { width: 17, height: 17 },
});
