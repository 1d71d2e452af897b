/*
 * Shows the recently viewed scores from the store as a horizontal list of cards under a title, and
 * renders nothing while there are none. It doesn't load them itself. A press on a card goes to
 * `openRecentScore`.
 */
import { StyleSheet, View } from 'react-native';
import { getRecentlyScores } from '@/legacy/commonScores';
import { translate } from '@/locale';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { SCORE_CARD_WIDTH, ScoreListItem } from '@/modules/scoreList/ScoreListItem';
import { useValues } from '@/store';
import { layout, ListTitleWithMore, RecyclingList, useScrollToTopOnChange } from '@/ui';
import { openRecentScore } from './openRecentScore';

const GAP = 12;

/** Carousel of the recently viewed scores in the Browse tab. Its title opens `ScreenScoreRecentlyContainer`. */
export function ScoreRecentlyViewed() {
  const [scores] = useValues([getRecentlyScores]);
  const { navigate } = useAppNavigation();
  // Watches the id of the first score, so the list returns to its start when another score takes
  // the first place. Changes further down leave the position alone.
  const listRef = useScrollToTopOnChange([scores[0]?.id]);
  // Stays below the hooks, which have to run on each render, even for an empty list.
  if (!scores.length) return null;
  return (
    <View style={styles.block}>
      <ListTitleWithMore
        text={translate('screen_explore.recently_viewed')}
        onMorePress={() => navigate(Screen.scoreRecently)}
        style={styles.title}
      />
      <RecyclingList
        ref={listRef}
        horizontal
        data={scores}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item }) => <ScoreListItem recentScore score={item} openScoreAction={openRecentScore} />}
        getFixedItemSize={() => SCORE_CARD_WIDTH + GAP}
        estimatedItemSize={SCORE_CARD_WIDTH + GAP}
        recycleItems={false}
        showsHorizontalScrollIndicator={false}
        style={styles.list}
        contentContainerStyle={styles.cards}
      />
    </View>
  );
}

/**
 * Each item's size includes `GAP`, also after the last card, so the right padding is reduced by
 * it. If `edge` were 16, the padding of 4 and the gap of 12 would add up to 16 again.
 */
const edge = layout.baseMarginFromEdges;
const styles = StyleSheet.create({
  block: { marginTop: 24 },
  title: { marginBottom: 16, paddingHorizontal: edge },
  // The preview is as high as the card is wide. The texts below it take 76.
  list: { height: SCORE_CARD_WIDTH + 76 },
  cards: { paddingLeft: edge, paddingRight: edge - GAP },
});
