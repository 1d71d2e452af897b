import { Image, StyleSheet, Text, View } from 'react-native';
import type { CatalogueInfo } from '@/legacy/commonScores';
import { translate, type TranslationKey } from '@/locale';
import { colors, layout, LoadingError } from '@/ui';

const Counter = ({
  count,
  singularKey,
  pluralKey,
}: {
  count?: number;
  singularKey: TranslationKey;
  pluralKey: TranslationKey;
}) => (
  <View style={styles.counter}>
    <Text style={styles.count}>{count ?? '\u00a0'}</Text>
    <Text style={styles.label}>{translate(count && count > 1 ? pluralKey : singularKey)}</Text>
  </View>
);

interface Props {
  /** Undefined while it loads, and an empty object if that has failed. */
  info?: CatalogueInfo;
  /** Called by "Try again", which replaces the card if `info` failed to load. Not set if the list shows it already. */
  onRetry?: () => void;
}

/** Picture, name and counts of an artist or a composition. The card has its final height even while they load. */
export function ArtistCard({ info, onRetry }: Props) {
  if (info && !info.name && onRetry) return <LoadingError onRetry={onRetry} />;
  const { name, avatar_image, counters } = info ?? {};
  return (
    <View style={styles.card}>
      <View style={styles.avatar}>
        {!!avatar_image && <Image source={{ uri: avatar_image }} style={StyleSheet.absoluteFill} />}
      </View>
      <Text style={styles.name}>{name ?? '\u00a0'}</Text>
      <View style={styles.counters}>
        <Counter count={counters?.scores} singularKey="artists.score" pluralKey="artists.scores" />
        {!!counters?.songs && (
          <Counter count={counters.songs} singularKey="artists.composition" pluralKey="artists.compositions" />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    justifyContent: 'space-between',
    width: '95%',
    maxWidth: layout.maxTabletWidth,
    minHeight: 200,
    marginHorizontal: 'auto',
    paddingTop: 20,
  },
  avatar: {
    width: 92,
    height: 92,
    overflow: 'hidden',
    borderRadius: 46,
    borderWidth: 1,
    borderColor: colors.white,
    backgroundColor: colors.white100,
  },
  name: {
    alignSelf: 'stretch',
    marginVertical: 8,
    fontSize: 20,
    fontWeight: 'bold',
    textAlign: 'center',
    color: colors.text900,
  },
  counters: { flexDirection: 'row', justifyContent: 'space-evenly', width: '100%', maxWidth: 400 },
  counter: { alignItems: 'center' },
  count: { fontSize: 14, fontWeight: '600', color: colors.text900 },
  label: { fontSize: 12, color: colors.gray500 },
});
