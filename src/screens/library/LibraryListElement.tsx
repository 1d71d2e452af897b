/*
 * Draws one row with an icon, a title, a description of up to two lines, an optional count and a
 * forward arrow. The count is turned into a boolean first, as a bare 0 would be rendered as a text
 * outside a text element, which React Native doesn't allow.
 */
import { StyleSheet, View } from 'react-native';
import { AppIcon, AppText, CommonTouchable, IconForwardElement, type IconName } from '@/ui';

interface Props {
  /**
   * The e-book icon is the only one drawn without a tint.
   */
  icon: IconName;
  title: string;
  text: string;
  /** 0 isn't shown. */
  count?: number;
  onPress: () => void;
}

/** Row that opens one of the user's lists. */
export const LibraryListElement = ({ icon, title, text, count, onPress }: Props) => (
  <CommonTouchable role="button" onPress={onPress} style={styles.row}>
    {icon === 'icEbookFavorite' ? (
      <AppIcon icon={icon} resizeMode="contain" style={styles.bookIcon} />
    ) : (
      <AppIcon icon={icon} tint="text900" resizeMode="contain" style={styles.icon} />
    )}
    <View style={styles.texts}>
      <AppText rawText={title} oldColor="text900" style={styles.title} />
      <AppText rawText={text} oldColor="gray500" numberOfLines={2} style={styles.text} />
    </View>
    {!!count && <AppText rawText={String(count)} oldColor="gray500" numberOfLines={1} style={styles.count} />}
    <IconForwardElement />
  </CommonTouchable>
);

/**
 * The wider icon takes 22 - 1 - 1 = 20, the same as the others, so every title starts 20 + 14 = 34
 * from the row's edge.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 14, paddingVertical: 8 },
  icon: { width: 20, height: 19 },
  // This icon is wider than the others. The margin keeps all titles aligned.
  bookIcon: { width: 22, height: 22, marginHorizontal: -1 },
  texts: { flex: 1 },
  title: { fontSize: 14, lineHeight: 21 },
  text: { fontSize: 12, lineHeight: 16 },
  count: { marginEnd: -6, fontSize: 14, lineHeight: 21 },
});
