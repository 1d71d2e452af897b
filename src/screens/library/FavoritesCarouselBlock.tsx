/*
 * Shows the user's favorites as a horizontal row of cards under a title that links to the full
 * list. Whether the row is there at all is decided while the screen is out of focus, except that
 * it disappears at once when the last favorite is removed.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useIsFocused } from '@react-navigation/native';
import { platform } from '@/core';
import { translate } from '@/locale';
import { ScoreListItem } from '@/modules/scoreList/ScoreListItem';
import type { VLScore } from '@/records/VLScore';
import { layout, ListTitleWithMore, RecyclingList } from '@/ui';
import { openFavorites } from './libraryLists';
import { openLibraryScore } from './openLibraryScore';

export function FavoritesCarouselBlock({ favorites }: { favorites: VLScore[] }) {
  const hasFavorites = favorites.length > 0;
  // The first favorites only appear on the next visit, so that the rows below don't jump.
  const [isShown, setIsShown] = useState(hasFavorites);
  // The state is set during rendering, and the comparison keeps that from repeating endlessly. The
  // hook stands first in the condition because it has to run in every render.
  if (!useIsFocused() && isShown !== hasFavorites) setIsShown(hasFavorites);
  // With no favorites at first, adding one leaves isShown false until the screen loses focus.
  if (!isShown || !hasFavorites) return null;
  return (
    <>
      <ListTitleWithMore
        text={translate('library.recent_favorites')}
        onMorePress={openFavorites}
        style={styles.title}
      />
      <RecyclingList
        horizontal
        data={favorites}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item, index }) => (
          <ScoreListItem
            score={item}
            recentFavorite
            isLast={index === favorites.length - 1}
            openScoreAction={openLibraryScore}
          />
        )}
        recycleItems={false}
        showsHorizontalScrollIndicator={false}
        style={styles.list}
        contentContainerStyle={styles.cards}
      />
    </>
  );
}

const styles = StyleSheet.create({
  title: { marginTop: 16, marginBottom: 12, paddingHorizontal: layout.baseMarginFromEdges },
  list: { height: platform.isTablet ? 180 : 160 },
  cards: { paddingHorizontal: layout.baseMarginFromEdges },
});
