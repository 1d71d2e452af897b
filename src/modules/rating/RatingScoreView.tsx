/*
 * Draws the content of the rating sheet: title, stars, comment field and buttons. It keeps no
 * state of its own: useRatingSheetState supplies the values and handlers, and getRatingTexts
 * supplies the texts for the context. The flags from the hook move the view from input through
 * sending to submitted, where an offer to review the app may follow.
 */
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { platform } from '@/core';
import type { ActionSheetContext } from '@/legacy/settings';
import { translate } from '@/locale';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import {
  BottomSheetHeader,
  colors,
  CommonTouchable,
  Icon,
  icons,
  KeyboardSpacer,
  layout,
  PrimaryButton,
  useAppSafeArea,
} from '@/ui';
import { getRatingTexts } from './ratingTexts';
import { useRatingSheetState } from './useRatingSheetState';

interface Props {
  score: ScoreRecord;
  context: ActionSheetContext;
  /**
   * Handed on to the sheet's state, which decides when to close. The view itself doesn't call it.
   */
  onHide: () => void;
}

/**
 * While sending, the stars, the field and the button are locked, so the input can't differ from
 * what is being sent. After that the stars work again, which lets the user change a submitted
 * rating.
 */
export function RatingScoreView({ score, context, onHide }: Props) {
  const { rating, comment, isSending, isSubmitted, isReviewOffered, setComment, selectStar, send, reviewApp } =
    useRatingSheetState({ score, context, onHide });
  const { bottom } = useAppSafeArea({ bottom: layout.marginMd });
  // Depends on the review offer, not on isSubmitted. If a rating is submitted without an offer,
  // the sheet keeps its first texts.
  const { title, subtitle } = getRatingTexts(context)[isReviewOffered ? 'after' : 'before'];

  // With a rating of 3, stars 1 to 3 are coloured, but only star 3 is checked for screen readers.
  // Without a rating, the comparison uses 0 and none is coloured. After submission, a written
  // comment stays visible as read-only text, while an empty field disappears. The send button
  // looks inactive only when no star is chosen; during sending it shows the loading state instead.
  return (
    <View>
      <BottomSheetHeader title={translate(title)} />
      {!!score.title && (
        <Text numberOfLines={1} style={styles.score}>
          {score.title}
        </Text>
      )}
      <Text style={styles.subtitle}>{translate(subtitle)}</Text>
      <View role="radiogroup" aria-label={translate('score_modals.rate_score')} style={styles.stars}>
        {[1, 2, 3, 4, 5].map((star) => (
          <CommonTouchable
            key={star}
            accessibilityRole="radio"
            accessibilityLabel={String(star)}
            aria-checked={star === rating}
            disabled={isSending}
            onPress={() => selectStar(star)}
            style={styles.star}
          >
            <Icon source={icons().starFilled} style={[styles.starIcon, star <= (rating ?? 0) && styles.activeStar]} />
          </CommonTouchable>
        ))}
      </View>
      <View style={styles.content}>
        {(!isSubmitted || !!comment) && (
          <TextInput
            multiline
            disableFullscreenUI
            readOnly={isSubmitted || isSending}
            value={comment}
            onChangeText={setComment}
            aria-label={translate('add_comment_placeholder')}
            placeholder={translate('add_comment_placeholder')}
            placeholderTextColor={colors.textPlaceholder}
            style={styles.comment}
          />
        )}
        {!isSubmitted && (
          <PrimaryButton
            text={translate('score_modals.rate_score')}
            disabled={!rating || isSending}
            inactive={!rating}
            loading={isSending}
            onPress={() => send()}
            style={styles.button}
          />
        )}
        {isReviewOffered && (
          <>
            <PrimaryButton
              text={translate('screen_tour.rate_text')}
              onPress={reviewApp}
              style={[styles.button, styles.reviewButton]}
            />
            <Text style={styles.reviewHint}>{translate('score_action_sheet.your_review_helps')}</Text>
          </>
        )}
      </View>
      <KeyboardSpacer
        handleAndroid
        openedSpacing={layout.marginMd}
        defaultBottomSpacing={bottom}
        style={styles.spacer}
      />
    </View>
  );
}

/**
 * Shared by the score's title and the subtitle. "as const" keeps the alignment as literal types,
 * which the style types require after spreading.
 */
const textStyle = {
  marginHorizontal: layout.marginMd,
  fontSize: 14,
  lineHeight: 20,
  textAlign: platform.isTablet ? 'center' : 'left',
} as const;

/**
 * The tint of activeStar replaces the grey of starIcon because it comes later in the style array.
 * Buttons have no side margin, since content already pads both sides.
 */
const styles = StyleSheet.create({
  score: { ...textStyle, color: colors.text900, fontWeight: '500' },
  subtitle: { ...textStyle, marginVertical: platform.isTablet ? layout.marginMd : 0, color: colors.gray500 },
  stars: {
    flexDirection: 'row',
    justifyContent: 'center',
    marginTop: platform.isTablet ? 0 : layout.marginMd,
    marginHorizontal: platform.isTablet ? 0 : layout.marginXm,
  },
  star: { margin: layout.marginSm },
  starIcon: { width: 24, height: 24, tintColor: colors.grayDisabled },
  activeStar: { tintColor: colors.blue600 },
  content: { width: '100%', paddingHorizontal: layout.marginMd },
  comment: {
    minHeight: 88,
    marginVertical: layout.marginMd,
    padding: layout.marginXm,
    borderWidth: 1,
    borderColor: colors.gray200,
    borderRadius: 8,
    color: colors.text900,
    fontSize: 16,
    lineHeight: 20,
    textAlignVertical: 'top',
  },
  button: { marginHorizontal: 0 },
  reviewButton: { marginTop: layout.marginSm },
  reviewHint: { marginTop: layout.marginSm, color: colors.gray500, fontSize: 16, lineHeight: 24, textAlign: 'center' },
  // Not absolute, so that the spacer adds to the height of the sheet.
  spacer: { position: 'relative' },
});
