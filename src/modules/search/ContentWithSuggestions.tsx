import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { type SuggestionsProps, SuggestionsList } from './SuggestionsList';

interface Props {
  suggestionsProps?: SuggestionsProps;
  /** Accessible name of the list of suggestions. */
  label: string;
  children: ReactNode;
}

/** Content below a search field. While suggestions cover it, screen readers and the Tab key skip it. */
export const ContentWithSuggestions = ({ suggestionsProps, label, children }: Props) => (
  <View style={styles.area}>
    <View style={styles.area} inert={!!suggestionsProps}>
      {children}
    </View>
    {suggestionsProps && <SuggestionsList {...suggestionsProps} label={label} />}
  </View>
);

const styles = StyleSheet.create({ area: { flex: 1 } });
