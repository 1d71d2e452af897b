/*
 * Shows a heart that adds the score to the favorites or removes it. The filled icon and the
 * pressed state both follow `score.isFavorite`, so the button keeps no state of its own and
 * changes when a new record arrives. It renders nothing for the user's own scores and for offline
 * ones.
 */
import { LayoutAnimation, StyleSheet } from 'react-native';
import { translate } from '@/locale';
import { toggleFavoriteAndRateScore } from '@/modules/score/favoriteActions';
import { createEventParam } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { AnalyticsEvents } from '@/reporting';
import { useActions } from '@/store';
import { AssetIcon, colors, CommonTouchable, layout } from '@/ui';
import { reportScoreEvent } from '../reportScoreEvent';
import { useIsOwnScore } from './useIsOwnScore';

export function ScoreDetailsFavoriteButton({ score }: { score: ScoreRecord }) {
  const isOwnScore = useIsOwnScore(score);
  const { toggle } = useActions({ toggle: toggleFavoriteAndRateScore });
  // Must stay below the hooks, which have to run in every render.
  if (isOwnScore || score.isOffline) return null;

  const handlePress = () => {
    // Applies to the next layout change, so it has to be configured before the toggle causes one.
    LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
    void toggle(score);
    // `score` is the record from before the tap, so a favorite one means that the user has just
    // removed it.
    const eventTitle = score.isFavorite ? AnalyticsEvents.SCORE_UNLIKE_CLICK : AnalyticsEvents.SCORE_LIKE_CLICK;
    reportScoreEvent(eventTitle, createEventParam('placement', 'score', 0));
  };
  return (
    <CommonTouchable
      aria-label={translate('score_details_sheet.favorite_button')}
      aria-pressed={!!score.isFavorite}
      onPress={handlePress}
      style={styles.button}
    >
      <AssetIcon type={score.isFavorite ? 'ic_favorite_filled' : 'ic_favorite'} tint={colors.contentError} />
    </CommonTouchable>
  );
}

const styles = StyleSheet.create({
  button: {
    minWidth: 34,
    height: 34,
    borderRadius: layout.buttonRadius,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
