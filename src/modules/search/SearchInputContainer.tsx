import { type Ref, useEffect, useImperativeHandle, useRef } from 'react';
import { ActivityIndicator, StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { translate, type TranslationKey } from '@/locale';
import { useActions, useValues } from '@/store';
import { brandColors, brandFontsStyles, colors, NavigationIconButton } from '@/ui';
import { type ModuleKey, searchStoreChunk } from './searchStoreChunk';
import { suggestionsId } from './useArrowKeySelection';

const scoresPlaceholder: TranslationKey = 'search.placeholder_scores';
const booksPlaceholder: TranslationKey = 'search.placeholder_books';
const searchInputPlaceholdersMap: Record<ModuleKey, TranslationKey> = {
  browse: scoresPlaceholder,
  courses: 'search.placeholder_courses',
  library: 'search.placeholder_library',
  favorites: scoresPlaceholder,
  uploaded: scoresPlaceholder,
  artist: scoresPlaceholder,
  user: scoresPlaceholder,
  songbook: scoresPlaceholder,
  composition: scoresPlaceholder,
  setScores: scoresPlaceholder,
  setList: 'search.placeholder_sets',
  ebooks: booksPlaceholder,
  favorites_ebooks: booksPlaceholder,
};

export interface SearchInputProps {
  /** Part of the app that the search belongs to. */
  moduleKey: ModuleKey;
  testID?: string;
  isSearching?: boolean;
  onChangeText?: (text: string) => void;
  clearInputValue?: () => void;
  onSearchFocus?: () => void;
  onSearchBlur?: () => void;
  onSubmitEditing?: () => void;
  onKeyPress?: TextInputProps['onKeyPress'];
  /** Element id of the suggestion that is selected with the arrow keys. */
  selectedSuggestionId?: string;
  ref?: Ref<TextInput>;
}

/** Search field whose text is in the store. The text is cleared when the field unmounts. */
export function SearchInputContainer({
  moduleKey,
  testID,
  isSearching,
  onChangeText,
  clearInputValue,
  onSearchFocus,
  onSearchBlur,
  onSubmitEditing,
  onKeyPress,
  selectedSuggestionId,
  ref,
}: SearchInputProps) {
  const [searchTerms, focusedInputs] = useValues([
    searchStoreChunk.props.getSearchTerm,
    searchStoreChunk.props.getIsSearchInputFocused,
  ]);
  const { setSearchTerm, setIsSearchInputFocused, setIsEndEditing } = useActions(searchStoreChunk.actions);
  const searchTerm = searchTerms[moduleKey] ?? '';
  const inputRef = useRef<TextInput>(null);
  useImperativeHandle(ref, () => inputRef.current!);

  // A focused field that unmounts fires no blur event.
  useEffect(
    () => () => {
      setSearchTerm({ moduleKey, searchTerm: '' });
      setIsSearchInputFocused({ moduleKey, isFocused: false });
    },
    [moduleKey, setSearchTerm, setIsSearchInputFocused],
  );

  function handleChangeText(text: string) {
    setSearchTerm({ moduleKey, searchTerm: text });
    onChangeText?.(text);
  }
  function handleClear() {
    setSearchTerm({ moduleKey, searchTerm: '' });
    clearInputValue?.();
  }
  function handleFocusChange(isFocused: boolean) {
    setIsSearchInputFocused({ moduleKey, isFocused });
    (isFocused ? onSearchFocus : onSearchBlur)?.();
  }

  return (
    <View style={[styles.row, focusedInputs[moduleKey] && styles.focused]}>
      {isSearching ? (
        <ActivityIndicator color={brandColors.contentSecondary} style={[styles.icon, styles.spinner]} />
      ) : (
        <NavigationIconButton
          svg="ic_search"
          color={brandColors.contentSecondary}
          styles={styles.icon}
          onPress={() => inputRef.current?.focus()}
        />
      )}
      {/* Screen readers read the suggestions right after the field. The buttons would take the focus and close them. */}
      <View aria-owns={focusedInputs[moduleKey] ? suggestionsId : undefined} style={styles.fieldArea}>
        <TextInput
          ref={inputRef}
          testID={testID && `${testID} input`}
          value={searchTerm}
          placeholder={translate(searchInputPlaceholdersMap[moduleKey])}
          placeholderTextColor={brandColors.contentSecondary}
          returnKeyType="search"
          disableFullscreenUI
          onChangeText={handleChangeText}
          onFocus={() => handleFocusChange(true)}
          onBlur={() => handleFocusChange(false)}
          onEndEditing={() => void setIsEndEditing(true)}
          onSubmitEditing={onSubmitEditing}
          onKeyPress={onKeyPress}
          {...(selectedSuggestionId && {
            'aria-controls': suggestionsId,
            'aria-activedescendant': selectedSuggestionId,
          })}
          style={styles.field}
        />
      </View>
      {!!searchTerm && (
        <NavigationIconButton
          svg="ic_close_small"
          accessibilityLabel={translate('filter_screen.clean')}
          color={colors.text900}
          testID={testID && `${testID} delete`}
          styles={styles.clear}
          onPress={handleClear}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flex: 1,
    // With less room than this, the filter button moves below the field.
    flexBasis: 140,
    flexDirection: 'row',
    alignItems: 'center',
    height: 44,
    borderWidth: 1,
    borderColor: brandColors.formDefault,
    borderRadius: 22,
  },
  focused: { borderColor: brandColors.accentBrand },
  icon: { marginStart: 12 },
  spinner: { width: 38, height: 38 },
  fieldArea: { flex: 1 },
  field: {
    ...brandFontsStyles.f15w400vf,
    paddingVertical: 10,
    // No outline, as the row's border shows the focus.
    outlineStyle: 'solid',
    outlineWidth: 0,
    color: brandColors.contentPrimary,
  },
  clear: { marginEnd: 4 },
});
