import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { type Offer, SuggestionsList } from './SuggestionsList';

interface Props {
  offer?: Offer;
  /** The name of the list for screen readers. */
  label: string;
  children: ReactNode;
}

/** What lies under a search field. While there are suggestions they cover it, for screen readers and the Tab key too. */
export const SuggestionsArea = ({ offer, label, children }: Props) => (
  <View style={styles.area}>
    <View style={styles.area} inert={!!offer}>
      {children}
    </View>
    {offer && <SuggestionsList {...offer} label={label} />}
  </View>
);

const styles = StyleSheet.create({ area: { flex: 1 } });
