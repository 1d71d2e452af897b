/*
 * Previews one review in a card under the reviews heading. Either the heading or the card opens
 * the list of reviews, depending on whether the songbook has a comment.
 */
import { StyleSheet } from 'react-native';
import { formatDate } from '@/locale';
import { commentUserFullName } from '@/modules/ebooks/ebookRecord';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { AppText, brandColors, CommonTouchable, layout } from '@/ui';
import { type EbookProps, HeadingWithChevron } from './detailsTexts';

/** Shows the latest review, if there is one, and links to all reviews. */
export function DigitalEbookDetailsLastReview({ ebook: { id, comment } }: EbookProps) {
  const { navigate } = useAppNavigation();
  const openReviews = () => navigate(Screen.ebooksReviewsScreen, { ebookId: id });
  // Without a review there is no card to tap, so the heading itself becomes the link.
  if (!comment) return <HeadingWithChevron title="ebooks.reviews" onPress={openReviews} />;

  const date = formatDate(comment.date_created, 'DD MMMM');
  // Leaves out an empty part, so a review without a name shows "05 March" and no trailing comma.
  const byline = [date, commentUserFullName(comment)].filter(Boolean).join(', ');
  return (
    <>
      <HeadingWithChevron title="ebooks.reviews" />
      <CommonTouchable testID="last-review" onPress={openReviews} style={styles.card}>
        <AppText font="f15w400vf" numberOfLines={2} rawText={comment.body} />
        <AppText font="f13w400vf" brandColor="contentSecondary" rawText={byline} />
      </CommonTouchable>
    </>
  );
}

/**
 * The margin matches the heading's inset, so both start at the same edge.
 */
const styles = StyleSheet.create({
  card: {
    gap: 12,
    marginHorizontal: layout.baseMarginFromEdges,
    padding: 12,
    borderRadius: 12,
    backgroundColor: brandColors.backgroundInactive,
  },
});
