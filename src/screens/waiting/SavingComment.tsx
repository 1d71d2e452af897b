/*
 * Draws the comment form that unfolds below the stars and, after posting, shrinks to a line of
 * confirmation. It keeps no text or status of its own: the parent passes these in and gets each
 * edit, submit and skip back through callbacks. The flags drive both the content and an animated
 * height, and the rating selects between two wordings with different rules for the length of the
 * comment.
 */
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { translate } from '@/locale';
import { actionSheetStyles as sheetStyles } from '@/modules/actionSheet/actionSheetStyles';
import { BottomSheetTextInput, colors, layout } from '@/ui';
import { Button } from './Button';

interface Props {
  /** Rating of 3 or more stars that was sent from this sheet. Lower ones are only sent with a comment. */
  userRating?: number | null;
  commentText: string;
  /**
   * Takes precedence over isCommentVisible, for the height as well as for the content.
   */
  isCommentPosted: boolean;
  isCommentVisible: boolean;
  isSending: boolean;
  onChangeComment: (text: string) => void;
  onSubmit?: () => void;
  /**
   * Only used for 3 or more stars. Below that the form has no skip button, because the rating is
   * sent together with the comment.
   */
  onSkip?: () => void;
}

/** Minimum length of the comment on a rating below 3 stars. */
const minReasonLength = 15;

export function SavingComment({
  userRating,
  commentText,
  isCommentPosted,
  isCommentVisible,
  isSending,
  ...props
}: Props) {
  // A missing rating counts as 0 and so gets the stricter wording and minimum length.
  const isRatingPositive = (userRating ?? 0) > 2;
  // Spaces at the ends don't count. "too hard" has 8 characters, which is enough with 3 or more
  // stars but leaves the button disabled below that, where 15 are needed.
  const isCommentLongEnough = commentText.trim().length >= (isRatingPositive ? 1 : minReasonLength);
  const height = useSharedValue(0);
  // Reads the shared value in the style callback, so the frames of the animation change the height
  // without rendering the component again.
  const heightStyle = useAnimatedStyle(() => ({ height: height.get() }));

  useEffect(() => {
    // The heights are fixed, and the form's hidden overflow clips whatever doesn't fit during the
    // 300 ms. When both flags turn false the content is removed at once, and the empty box then
    // shrinks to 0.
    height.set(withTiming(isCommentPosted ? 50 : isCommentVisible ? 200 : 0, { duration: 300 }));
  }, [height, isCommentPosted, isCommentVisible]);

  const promptKey = isRatingPositive ? 'score_action_sheet.rating_posted' : 'score_action_sheet.rating_posted_negative';
  const placeholder = translate(
    isRatingPositive ? 'score_action_sheet.comment_placeholder' : 'score_action_sheet.comment_placeholder_negative',
  );
  return (
    <Animated.View style={[styles.form, heightStyle]}>
      {(isCommentVisible || isCommentPosted) && (
        <Text style={sheetStyles.infoBody}>
          {translate(isCommentPosted ? 'score_action_sheet.comment_posted' : promptKey)}
        </Text>
      )}
      {isCommentVisible && !isCommentPosted && (
        <>
          <BottomSheetTextInput
            multiline
            disableFullscreenUI
            aria-label={placeholder}
            placeholder={placeholder}
            placeholderTextColor={colors.textPlaceholder}
            value={commentText}
            onChangeText={props.onChangeComment}
            style={sheetStyles.infoComment}
          />
          <View style={styles.buttons}>
            {isRatingPositive && (
              <Button
                title={translate('score_action_sheet.cancel')}
                onPress={props.onSkip}
                style={[sheetStyles.infoSkipButton, styles.skip]}
                titleStyle={sheetStyles.infoSkipButtonTitle}
              />
            )}
            <Button
              title={translate(isRatingPositive ? 'score_action_sheet.submit' : 'score_action_sheet.save_rating')}
              disabled={!isCommentLongEnough}
              isLoading={isSending}
              onPress={props.onSubmit}
              style={sheetStyles.infoSubmitButton}
              titleStyle={sheetStyles.infoSubmitButtonTitle}
            />
          </View>
        </>
      )}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  form: { overflow: 'hidden' },
  buttons: { flexDirection: 'row' },
  skip: { flex: 2, marginEnd: layout.marginSm },
});
