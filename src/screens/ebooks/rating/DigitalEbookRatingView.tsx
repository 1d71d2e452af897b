/*
 * Shows the average rating beside one bar per star value, then the number of ratings and the
 * user's own stars. The data comes from the details chunk, and nothing is rendered until it holds
 * a rating. The lengths of the bars are worked out here from the counts per star.
 */
import { StyleSheet, View } from 'react-native';
import { useDigitalEbookDetailsChunk } from '@/modules/ebooks/details/detailsChunk';
import { useValues } from '@/store';
import { AppText, brandColors } from '@/ui';
import { DigitalEbookStarsRatingView } from './rateButtons';
import { Star, starValues } from './Star';

const smallStarSize = 8;

/** Shows the ratings of all users, and below them the user's own. */
export function DigitalEbookRatingView() {
  const [rating] = useValues([useDigitalEbookDetailsChunk().props.getRating]);
  if (!rating) return null;
  // Puts five stars at the top. `toReversed` makes a copy, so the shared `starValues` stays in
  // ascending order. A value without ratings gets a count of 0 and keeps its bar.
  const ratingBars = starValues.toReversed().map((stars) => ({ stars, count: rating.ratings[stars] ?? 0 }));
  // The fallback to 1 prevents a division by zero: without ratings, the widths would be `NaN%`.
  const total = ratingBars.reduce((sum, { count }) => sum + count, 0) || 1;

  return (
    <View>
      <View style={styles.row}>
        <View style={styles.average}>
          <AppText font="fDisplay56w400" rawText={rating.rating_calculated} />
          <AppText font="f11w400vf" localized="ebooks.rating" localeArgs={{ number: String(rating.max_rating) }} />
        </View>
        <View style={styles.bars}>
          {ratingBars.map((bar) => (
            <RatingBar key={bar.stars} {...bar} total={total} />
          ))}
        </View>
      </View>
      <AppText font="f13w400vf" textAlign="right" rawText={`${rating.rating_count} Ratings`} style={styles.count} />
      <DigitalEbookStarsRatingView userRating={rating.user_rating ?? 0} />
    </View>
  );
}

/**
 * The filled part is the share of the total: with 6 ratings of five stars and 2 of four, the total
 * is 8 and the bars fill 75% and 25%. The column of stars has room for five, 5 × 8 = 40, so that
 * the tracks line up.
 */
const RatingBar = ({ stars, count, total }: Record<'stars' | 'count' | 'total', number>) => (
  <View role="img" aria-label={`${stars} ★: ${count}`} style={styles.row}>
    <View style={styles.stars}>
      {starValues.slice(0, stars).map((value) => (
        <Star key={value} size={smallStarSize} color="contentSecondary" />
      ))}
    </View>
    <View style={styles.track}>
      <View style={[styles.filled, { width: `${(100 * count) / total}%` }]} />
    </View>
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  average: { flex: 0.7, alignItems: 'center' },
  bars: { flex: 1.3, gap: 4 },
  stars: { flexDirection: 'row', justifyContent: 'flex-end', width: 5 * smallStarSize, marginEnd: 8 },
  track: { flex: 1, height: 2, borderRadius: 1, backgroundColor: brandColors.backgroundDisabled },
  filled: { height: 2, borderRadius: 1, backgroundColor: brandColors.contentSecondary },
  count: { marginTop: 8 },
});
