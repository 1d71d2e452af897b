/*
 * Lays a list of search suggestions over its container and reports the tapped one through
 * `onChoose`. It keeps no state: the parent owns the suggestions and the marked one.
 */
import { ScrollView, StyleSheet } from 'react-native';
import { translate } from '@/locale';
import { AppText, brandColors, CommonTouchable, Icon, images, layout } from '@/ui';

interface Props {
  /**
   * Each text is also its row's React key, so the list must not hold duplicates.
   */
  suggestions: string[];
  /** Where the arrow keys stand. */
  marked?: string;
  onChoose: (suggestion: string) => void;
}

/**
 * Rows can't take focus, so focus can stay in the search field while `marked` moves. Taps persist,
 * because otherwise the first tap with the keyboard open would only close the keyboard.
 */
export const DigitalEbooksSuggestionsList = ({ suggestions, marked, onChoose }: Props) => (
  <ScrollView
    role={'listbox' as 'list'}
    aria-label={translate('search.placeholder_books')}
    keyboardShouldPersistTaps="always"
    style={[StyleSheet.absoluteFill, styles.list]}
  >
    {suggestions.map((text) => (
      <CommonTouchable
        key={text}
        role="option"
        aria-selected={text === marked}
        focusable={false}
        onPress={() => onChoose(text)}
        style={[styles.row, text === marked && styles.marked]}
      >
        <Icon source={images.searchMd} style={styles.icon} />
        <AppText font="f15w400vf" numberOfLines={1} rawText={text} />
      </CommonTouchable>
    ))}
  </ScrollView>
);

/**
 * The list needs an opaque background, as it lies on top of other content.
 */
const styles = StyleSheet.create({
  list: { backgroundColor: brandColors.backgroundDefault },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    height: 44,
    paddingHorizontal: layout.baseMarginFromEdges,
  },
  marked: { backgroundColor: brandColors.backgroundInactive },
  icon: { width: 20, height: 20, tintColor: brandColors.contentSecondary },
});
