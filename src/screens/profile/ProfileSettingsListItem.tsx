import { Image, StyleSheet, Text, View } from 'react-native';
import { colors, CommonTouchable, images } from '@/ui';

interface Props {
  title: string;
  text: string;
  onPress: () => void;
}

/** A setting that has a page of its own. */
export const ProfileSettingsListItem = ({ title, text, onPress }: Props) => (
  <CommonTouchable activeOpacity={1} onPress={onPress} style={styles.row}>
    <View style={styles.texts}>
      <Text style={styles.title}>{title}</Text>
      <Text style={styles.text}>{text}</Text>
    </View>
    <Image source={images.iosForwardIcon} tintColor={colors.text900} resizeMode="contain" style={styles.arrow} />
  </CommonTouchable>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginHorizontal: 10,
    paddingBottom: 24,
    backgroundColor: colors.white,
  },
  texts: { flex: 1, paddingEnd: 12 },
  title: { marginBottom: 4, color: colors.text900, fontSize: 14, lineHeight: 20 },
  text: { color: colors.gray500, fontSize: 12, lineHeight: 16 },
  arrow: { width: 17, height: 17 },
});
