/*
 * Lets the user write a review below the list. The draft hook holds the text and the sending
 * state, and the thunk sends the review and updates the chunk of the songbook. Guests can type,
 * but sending goes through the sign-in check first.
 */
import { Keyboard } from 'react-native';
import { useCommentDraft } from '@/api';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { digitalEbooksThunk } from '@/modules/ebooks/digitalEbooksThunk';
import { useDigitalEbookReviewsChunk } from '@/modules/ebooks/reviews/reviewsChunk';
import { useActions, useValues } from '@/store';
import { CommentField } from '@/ui';

/** Field for a new review. If sending it fails, the text is restored. */
export function DigitalEbookReviewsListFooter() {
  const chunk = useDigitalEbookReviewsChunk();
  const [ebookId, user] = useValues([chunk.props.getEbookId, authStoreChunk.props.getUser]);
  const actions = useActions({ createReview: digitalEbooksThunk.createReview });
  // The draft's name contains the id, so songbooks 401 and 402 have separate drafts. The returned
  // `isSent` tells the hook whether the text was accepted.
  const { draft, setDraft, send, isSending } = useCommentDraft(`songbook ${ebookId}`, async ({ text, key }) => {
    const isSent = await actions.createReview({ ebookId, body: text, key }, chunk);
    // After a failure the keyboard stays open, so the user can go on with the restored text.
    if (isSent) Keyboard.dismiss();
    return isSent;
  });

  return (
    <CommentField
      variant="review"
      value={draft.text}
      onChangeText={(text) => setDraft({ text })}
      onSend={() => runWhenSignedIn(send)}
      isSending={isSending}
      avatar={user.avatar}
    />
  );
}
