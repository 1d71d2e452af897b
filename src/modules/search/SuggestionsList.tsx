import { useEffect } from 'react';
import { BackHandler, Keyboard, ScrollView, StyleSheet } from 'react-native';
import { AppText, brandColors, CommonTouchable, Icon, images, layout } from '@/ui';
import { getSuggestionId, suggestionsId } from './useArrowKeySelection';

export interface SuggestionsProps {
  suggestions: string[];
  /** Suggestion that is selected with the arrow keys. */
  selectedSuggestion?: string;
  onSelect: (suggestion: string) => void;
}

interface Props extends SuggestionsProps {
  /** Accessible name of the list. */
  label: string;
}

/** Suggestions that cover the content below a focused search field. The back button or a tap below them closes them. */
export function SuggestionsList({ label, suggestions, selectedSuggestion, onSelect }: Props) {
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
          aria-selected={suggestion === selectedSuggestion}
          focusable={false}
          onPress={() => onSelect(suggestion)}
          style={[styles.row, suggestion === selectedSuggestion && styles.selected]}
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
  selected: { backgroundColor: brandColors.backgroundInactive },
  icon: { width: 20, height: 20, tintColor: brandColors.contentSecondary },
});
