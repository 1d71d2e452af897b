/*
 * Draws one review with its author, date, text and like button, plus a menu if the signed-in user
 * wrote it. The row gets the review as a prop, while its two buttons take the chunk from the
 * context and pass it to the thunks that change the review. Those changes come back as a new
 * `review` prop.
 */
import { memo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSubmit } from '@/api';
import { translate } from '@/locale';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { digitalEbooksThunk } from '@/modules/ebooks/digitalEbooksThunk';
import { commentUserFullName, type EbookReview } from '@/modules/ebooks/ebookRecord';
import { useDigitalEbookReviewsChunk } from '@/modules/ebooks/reviews/reviewsChunk';
import { useActions, useValues } from '@/store';
import { AppText, askToConfirm, AssetIcon, brandColors, CommonTouchable, UserAvatar } from '@/ui';
import { formatCommentsDate } from './formatCommentsDate';

interface Props {
  review: EbookReview;
}

/**
 * With `memo`, a change to one review doesn't render the other rows, provided that their review
 * objects stay the same. Code that updates the list must therefore replace a changed review and
 * not mutate it.
 */
export const DigitalEbookReviewsListItem = memo(function DigitalEbookReviewsListItem({ review }: Props) {
  const [userId] = useValues([getUserId]);
  // A guest's id is null, so a guest owns no review. For the author, this flag turns the like
  // button off and the menu on.
  const isOwnReview = userId !== null && review.user.id === userId;
  const date = formatCommentsDate(review.date_created);
  return (
    <View role="article" style={styles.row}>
      <UserAvatar uri={review.user.avatar_url} />
      <View style={styles.column}>
        <View style={styles.byline}>
          <AppText font="f15w450" numberOfLines={1} rawText={commentUserFullName(review)} style={styles.name} />
          <AppText font="f15w450" brandColor="contentSecondary" numberOfLines={1} rawText={date} style={styles.date} />
        </View>
        <AppText font="f15w400vf" rawText={review.body.trim()} />
        <LikeButton review={review} isOwnReview={isOwnReview} />
      </View>
      {isOwnReview && <MenuButton review={review} />}
    </View>
  );
});

/**
 * Shows the number of likes and toggles the user's own like. Authors see the count too, but can't
 * press the button.
 */
function LikeButton({ review, isOwnReview }: Props & { isOwnReview: boolean }) {
  const chunk = useDigitalEbookReviewsChunk();
  const actions = useActions({ toggle: digitalEbooksThunk.toggleLikeReview });
  // The thunk gets the like state that is on screen, so it can tell adding from removing: a review
  // with `is_liked` true has its like removed. While that runs, `isLiking` puts a spinner of the
  // same size in place of the icon, so the count doesn't move.
  const [toggleLike, isLiking] = useSubmit(() => actions.toggle(review.id, review.is_liked, chunk));
  return (
    <CommonTouchable
      aria-label={`${translate('screen_comments.likes')} ${review.likes_count}`}
      aria-pressed={review.is_liked}
      disabled={isOwnReview}
      hitSlop={20}
      onPress={() => runWhenSignedIn(toggleLike)}
      style={styles.like}
    >
      {isLiking ? (
        <ActivityIndicator color={brandColors.contentSecondary} style={styles.likeIcon} />
      ) : (
        <AssetIcon type={review.is_liked ? 'ic_like_filled' : 'ic_like'} style={styles.likeIcon} />
      )}
      <AppText font="f15w450" brandColor="contentSecondary" rawText={review.likes_count} />
    </CommonTouchable>
  );
}

/**
 * Menu button of the user's own review. Deletion is its one action, so a press goes straight to
 * the confirmation.
 */
function MenuButton({ review }: Props) {
  const chunk = useDigitalEbookReviewsChunk();
  const { deleteReview } = useActions(digitalEbooksThunk);
  async function offerDeletion() {
    const isConfirmed = await askToConfirm({
      title: 'review.delete_confirmation_title',
      button: { id: 'delete', text: 'shared.delete', style: 'destructive' },
    });
    // Dismissing the question leaves the review alone. The chunk goes along so that the thunk can
    // remove the row from this songbook's list.
    if (isConfirmed) await deleteReview(review.id, chunk);
  }
  return (
    <CommonTouchable aria-label={translate('actions.more')} onPress={() => void offerDeletion()} style={styles.menu}>
      <AssetIcon type="ic_menu_three_dots" />
    </CommonTouchable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 16 },
  column: { flex: 1 },
  byline: { flexDirection: 'row', gap: 8, marginBottom: 11 },
  name: { flexShrink: 1 },
  date: { flexShrink: 0 },
  like: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 4, height: 44 },
  likeIcon: { width: 20, height: 20 },
  menu: { alignItems: 'center', justifyContent: 'center', width: 32, height: 32 },
});
