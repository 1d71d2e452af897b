/*
 * Lays out the entrances to the user's lists under three headings: favorites, things the user has
 * created, and what is available offline. The counts come from the counters passed in, and each
 * row gets a function from libraryLists that opens its list. The two offline rows have no count,
 * as no counter is passed for them. They also share an icon and a description, so only their
 * titles tell them apart. A counter of 0 leaves its row in place, just without a number, so the
 * layout doesn't depend on the counters.
 */
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import type { Counters } from '@/modules/profile/countersStoreChunk';
import { layout, ListTitle } from '@/ui';
import { LibraryListElement } from './LibraryListElement';
import {
  openFavoriteCourses,
  openFavoriteEbooks,
  openFavorites,
  openMyScores,
  openSavedOrders,
  openSets,
  openSongBookScreen,
} from './libraryLists';

/** A row for each of the user's lists. */
export const LibrarySwitchBlock = ({ counters }: { counters: Counters }) => (
  <View style={styles.column}>
    <ListTitle text={translate('library.favorites_title')} style={styles.title} />
    <LibraryListElement
      icon="scoreIcon"
      title={translate('library.scores_column')}
      text={translate('library.favorites_desc')}
      count={counters.score_favorite_count}
      onPress={openFavorites}
    />
    <LibraryListElement
      icon="courseIcon"
      title={translate('courses.courses')}
      text={translate('courses.favorites')}
      count={counters.course_favorite_count}
      onPress={openFavoriteCourses}
    />
    <LibraryListElement
      icon="icEbookFavorite"
      title={translate('ebooks.favorites_button_title')}
      text={translate('ebooks.favorites_button_subtitle')}
      count={counters.ebook_favorite_count}
      onPress={openFavoriteEbooks}
    />

    <ListTitle text={translate('library.created_by_me')} style={styles.title} />
    <LibraryListElement
      icon="myScoresIcon"
      title={translate('library.my_scores_title')}
      text={translate('library.my_scores_desc')}
      count={counters.score_count}
      onPress={openMyScores}
    />
    <LibraryListElement
      icon="setsIcon"
      title={translate('library.my_sets_title')}
      text={translate('library.my_sets_desc')}
      count={counters.set_count}
      onPress={openSets}
    />

    <ListTitle text={translate('library.available_offline')} style={styles.title} />
    <LibraryListElement
      icon="songBookIcon"
      title={translate('library.songbook_order_title')}
      text={translate('library.songbook_desc')}
      onPress={openSavedOrders}
    />
    <LibraryListElement
      icon="songBookIcon"
      title={translate('library.songbook_title')}
      text={translate('library.songbook_desc')}
      onPress={openSongBookScreen}
    />
  </View>
);

/**
 * The column sets the side padding once for headings and rows. The top margin of each heading is
 * what separates the groups.
 */
const styles = StyleSheet.create({
  column: { paddingHorizontal: layout.baseMarginFromEdges, paddingBottom: layout.marginMd },
  title: { marginTop: layout.marginMd, marginBottom: layout.marginSm },
});
