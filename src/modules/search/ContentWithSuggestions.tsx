import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { type Offer, SuggestionsList } from './SuggestionsList';

interface Props {
  offer?: Offer;
  /** Accessible name of the list of suggestions. */
  label: string;
  children: ReactNode;
}

/** Content below a search field. While suggestions cover it, screen readers and the Tab key skip it. */
export const ContentWithSuggestions = ({ offer, label, children }: Props) => (
  <View style={styles.area}>
    <View style={styles.area} inert={!!offer}>
      {children}
    </View>
    {offer && <SuggestionsList {...offer} label={label} />}
  </View>
);

const styles = StyleSheet.create({ area: { flex: 1 } });
