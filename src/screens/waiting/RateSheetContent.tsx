/*
 * Renders the rating sheet for the score held in the store, or nothing while there is none. The
 * state from useRatingForm decides which parts appear below the stars: a short note that the
 * rating was saved, the comment form, or the offer to review the app. A press on the review button
 * passes onClose on to requestReviewApp, and nothing else here calls it.
 */
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { getActionSheetModalScore } from '@/legacy/settings';
import { translate } from '@/locale';
import { actionSheetStyles as sheetStyles } from '@/modules/actionSheet/actionSheetStyles';
import { requestReviewApp, RequestReviewAppSources } from '@/modules/reviewApp/requestReviewApp';
import { needToAskAppReview } from '@/modules/reviewApp/reviewAppStoreChunk';
import type { VLScore } from '@/records/VLScore';
import { reportEvent } from '@/reporting';
import { getStoreValue, useValues } from '@/store';
import { Button } from './Button';
import { SavingComment } from './SavingComment';
import { Stars } from './Stars';
import { useRatingForm } from './useRatingForm';

interface Props {
  onClose: () => void;
}

/** Asks for a rating of the score and, after 4 or 5 stars, for a review of the app if that's due. */
export function RateSheetContent({ onClose }: Props) {
  const [score] = useValues([getActionSheetModalScore]);
  // The hooks of RateCard need a score, so they live in a component that is mounted only when
  // there is one.
  return score && <RateCard score={score} onClose={onClose} />;
}

function RateCard({ score, onClose }: Props & { score: VLScore }) {
  // An unset changingRating counts as 0. That fails the checks for more than 2 or 3 stars but
  // passes the one for fewer than 3, so isCommentVisible alone then decides about the comment
  // form. With 2 stars the form can show, with 3 only the saved note, and with 4 the review offer
  // as well.
  const { shownRating, changingRating = 0, isCommentVisible, onRate, formProps } = useRatingForm(score);
  // A high rating isn't enough: the score itself must already carry a user rating.
  const isReviewOffered = !!score.userRating && changingRating > 3 && getStoreValue(needToAskAppReview);

  // The dependency limits the event to one for each time the offer appears, however often the card
  // renders meanwhile.
  useEffect(() => {
    if (isReviewOffered) reportEvent('Rate: show button', { source: RequestReviewAppSources.RATE_SCORE });
  }, [isReviewOffered]);

  const reviewApp = () => requestReviewApp(RequestReviewAppSources.RATE_SCORE, onClose);

  return (
    <View style={[styles.content, isReviewOffered && styles.contentWithReview]}>
      <Text role="heading" numberOfLines={2} style={[sheetStyles.infoTitle, styles.centered]}>
        {translate('score_action_sheet.please_rate')}
      </Text>
      <Stars subtitled userRating={shownRating} onRate={(rating) => void onRate(rating)} />
      {!score.userRating && (
        <Text style={[sheetStyles.infoBody, styles.centered]}>{translate('score_action_sheet.why_rate')}</Text>
      )}
      {isCommentVisible && !!score.userRating && changingRating > 2 && (
        <Text style={sheetStyles.yourRatingWasSavedText}>{translate('score_action_sheet.rating_posted_short')}</Text>
      )}
      <SavingComment {...formProps} isCommentVisible={isCommentVisible && changingRating < 3} />
      {isReviewOffered && (
        <>
          <Button
            title={translate('screen_tour.rate_text')}
            onPress={reviewApp}
            titleStyle={sheetStyles.infoSubmitButtonTitle}
            style={[sheetStyles.sayThanksButton, styles.reviewButton]}
          />
          <Text style={sheetStyles.yourReviewsHelpsText}>{translate('score_action_sheet.your_review_helps')}</Text>
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  content: { minHeight: 200, paddingHorizontal: 16 },
  contentWithReview: { minHeight: 350 },
  centered: { textAlign: 'center' },
  reviewButton: { marginTop: 24 },
});
