import { useState } from 'react';
import { Keyboard } from 'react-native';
import { useSubmit } from '@/api';
import { asSignedIn } from '@/modules/auth/asSignedIn';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { digitalEbooksThunk } from '@/modules/ebooks/digitalEbooksThunk';
import { useDigitalEbookReviewsChunk } from '@/modules/ebooks/reviews/reviewsChunk';
import { useActions, useValues } from '@/store';
import { CommentField } from '@/ui';

/** The field for a new review. It keeps the text until the service has taken it. */
export function DigitalEbookReviewsListFooter() {
  const chunk = useDigitalEbookReviewsChunk();
  const [ebookId, user] = useValues([chunk.props.getEbookId, authStoreChunk.props.getUser]);
  const actions = useActions({ asSignedIn, createReview: digitalEbooksThunk.createReview });
  const [text, setText] = useState('');

  const [send, isSending] = useSubmit(async () => {
    if (!(await actions.createReview(ebookId, text, chunk))) return;
    setText((typed) => (typed === text ? '' : typed));
    Keyboard.dismiss();
  });

  return (
    <CommentField
      variant="review"
      value={text}
      onChangeText={setText}
      onSend={() => actions.asSignedIn(send)}
      isSending={isSending}
      avatar={user.avatar}
    />
  );
}
