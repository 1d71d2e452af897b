import { useEffect } from 'react';
import { BackHandler, Keyboard, ScrollView, StyleSheet } from 'react-native';
import { AppText, brandColors, CommonTouchable, Icon, images, layout } from '@/ui';
import { getSuggestionId, suggestionsId } from './useArrowKeySelection';

export interface Offer {
  suggestions: string[];
  /** Suggestion that is selected with the arrow keys. */
  marked?: string;
  onChoose: (suggestion: string) => void;
}

interface Props extends Offer {
  /** Accessible name of the list. */
  label: string;
}

/** Suggestions that cover the content below a focused search field. The back button or a tap below them closes them. */
export function SuggestionsList({ label, suggestions, marked, onChoose }: Props) {
  useEffect(() => {
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      Keyboard.dismiss();
      return true;
    });
    return () => subscription.remove();
  }, []);

  return (
    <ScrollView
      id={suggestionsId}
      role={'listbox' as 'list'}
      aria-label={label}
      keyboardShouldPersistTaps="handled"
      style={[StyleSheet.absoluteFill, styles.list]}
    >
      {suggestions.map((suggestion, index) => (
        <CommonTouchable
          key={suggestion}
          id={getSuggestionId(index)}
          role="option"
          aria-selected={suggestion === marked}
          focusable={false}
          onPress={() => onChoose(suggestion)}
          style={[styles.row, suggestion === marked && styles.marked]}
        >
          <Icon source={images.searchMd} style={styles.icon} />
          <AppText font="f15w400vf" rawText={suggestion} numberOfLines={1} />
        </CommonTouchable>
      ))}
    </ScrollView>
  );
}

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
