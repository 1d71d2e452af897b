/*
 * Renders a comment field whose `variant` decides between a single-line and a growing input, and
 * where the send button goes. The text makes a round trip through the caller: typing calls
 * `onChangeText`, and the new `value` comes back and decides whether the button is enabled. The
 * field itself stores only whether it has the focus, which colors the border and, for scores,
 * helps to decide whether the button is shown. The reply bar, the input row and the keyboard
 * spacer are stacked in this order.
 */
import { type Ref, useState } from 'react';
import { ActivityIndicator, Image, StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { LinearGradient } from '@platform';
import { translate } from '@/locale';
import { AppIcon } from '../buttons/AppIcon';
import { CommonTouchable } from '../buttons/CommonTouchable';
import { UserAvatar } from '../cells/UserAvatar';
import { KeyboardSpacer } from '../layout/KeyboardSpacer';
import { layout } from '../layout/layout';
import { useAppSafeArea } from '../layout/safeArea';
import { images } from '../registries/images';
import { AppText } from '../texts/AppText';
import { brandColors } from '../tokens/brandColors';
import { colors } from '../tokens/colors';
import { brandFontsStyles } from '../tokens/fonts';

interface Props {
  /** What the comment is about. Only reviews can have several lines. Elsewhere, Enter sends the comment. */
  variant: 'score' | 'course' | 'review';
  value: string;
  onChangeText: (text: string) => void;
  /**
   * Called by the send button and, outside reviews, by Enter. It gets no text, so the caller sends
   * the value it has stored. Clearing the field afterwards is also up to the caller.
   */
  onSend: () => void;
  /** Whether a comment is being sent. The send button then has a spinner and is disabled. */
  isSending?: boolean;
  /** URL of the user's profile picture. */
  avatar?: string | null;
  /** User to reply to. A bar above the field shows the name. */
  replyTo?: { name: string; onCancel: () => void };
  onFocus?: () => void;
  inputRef?: Ref<TextInput>;
}

/**
 * The text field at the bottom of a screen with comments. It leaves room for the keyboard and the safe area. The caller
 * stores its text, usually with `useCommentDraft`.
 */
export function CommentField({ variant, avatar, replyTo, isSending, onSend, onFocus, inputRef, ...textProps }: Props) {
  // The review row has no bottom padding, unlike the other two, so it asks for a bottom value of
  // its own here.
  const { bottom } = useAppSafeArea(variant === 'review' ? { bottom: 16 } : {});
  const [isFocused, setIsFocused] = useState(false);
  const placeholder = translate(variant === 'course' ? 'screen_comments.write_comment' : 'add_comment');
  // Shared by both kinds of input. `textProps` holds the remaining props, `value` and
  // `onChangeText`, which make the input controlled. The placeholder is also the accessible name,
  // since it's no longer visible once there is a text.
  const inputProps = {
    ...textProps,
    ref: inputRef,
    placeholder,
    'aria-label': placeholder,
    placeholderTextColor: colors.gray500,
    disableFullscreenUI: true,
    // `onFocus` is taken out of the props above and called from here, so that the caller's handler
    // and the local state both learn about the focus.
    onFocus: () => {
      setIsFocused(true);
      onFocus?.();
    },
    onBlur: () => setIsFocused(false),
  };
  // Built once and then placed either inside the box (course) or next to it (score and review). A
  // text of only spaces counts as empty and leaves the button disabled.
  const sendButton = (
    <SendButton
      hasIcon={variant === 'course'}
      isSending={isSending}
      disabled={!textProps.value.trim() || !!isSending}
      onPress={onSend}
    />
  );

  // The order of the box styles matters: the variant sets a border color, and `focused` has to
  // come after it to replace it. In the score variant, `isSending` keeps the button and its
  // spinner in view even if the text is cleared and the focus is lost while the comment is being
  // sent.
  return (
    <View style={styles.field}>
      {variant === 'course' && <LinearGradient colors={['rgba(255, 255, 255, 0)', colors.white]} style={styles.fade} />}
      {replyTo && <ReplyBar {...replyTo} />}
      <View style={[styles.row, rowStyles[variant]]}>
        {!!avatar && <UserAvatar uri={avatar} />}
        <View style={[styles.box, boxStyles[variant], isFocused && styles.focused]}>
          {variant === 'review' ? (
            <GrowingInput {...inputProps} />
          ) : (
            <TextInput
              {...inputProps}
              returnKeyType="send"
              blurOnSubmit={false}
              onSubmitEditing={onSend}
              style={styles.singleLine}
            />
          )}
          {variant === 'course' && sendButton}
        </View>
        {/* If there is a text, the button stays when the field loses the focus. Otherwise, Tab couldn't reach it. */}
        {(variant === 'review' || (variant === 'score' && (isFocused || !!textProps.value || isSending))) && sendButton}
      </View>
      <KeyboardSpacer handleAndroid openedSpacing={8} defaultBottomSpacing={bottom} style={styles.spacer} />
    </View>
  );
}

/**
 * A long name is cut off after one line. The text takes the remaining width, so the cancel button
 * stays visible.
 */
const ReplyBar = ({ name, onCancel }: NonNullable<Props['replyTo']>) => (
  <View style={styles.replyBar}>
    <AppText localized="reply_to" localeArgs={{ replied: name }} numberOfLines={1} style={styles.replyText} />
    <CommonTouchable aria-label={translate('shared.cancel')} hitSlop={8} onPress={onCancel}>
      <Image source={images.close} tintColor={colors.gray700} style={styles.icon} />
    </CommonTouchable>
  </View>
);

interface SendButtonProps {
  hasIcon: boolean;
  isSending?: boolean;
  /**
   * Also selects the muted color of the icon or the text.
   */
  disabled: boolean;
  onPress: () => void;
}

function SendButton({ hasIcon, isSending, ...buttonProps }: SendButtonProps) {
  const content = hasIcon ? (
    <AppIcon icon="sendIcon" tint={buttonProps.disabled ? 'text400' : 'blue600'} style={styles.icon} />
  ) : (
    <AppText
      localized="send_button"
      font="f15w450"
      brandColor={buttonProps.disabled ? 'contentTertiary' : 'accentBrand'}
    />
  );
  // The label is set explicitly because the icon and the spinner contain no text. While sending,
  // the spinner replaces the content but the name stays the same, and `aria-busy` tells the
  // difference.
  return (
    <CommonTouchable
      {...buttonProps}
      aria-label={translate('send_button')}
      aria-busy={isSending}
      style={hasIcon ? styles.sendIcon : styles.send}
    >
      {isSending ? <ActivityIndicator size="small" color={colors.link} /> : content}
    </CommonTouchable>
  );
}

/**
 * A multi-line input that follows the height of its content. The props are spread first, so the
 * settings below them win over the caller's.
 */
function GrowingInput(props: TextInputProps & { ref?: Ref<TextInput> }) {
  // Applied only while there is a text. When the caller clears the value after sending, the input
  // falls back to its minimum height at once, without waiting for another size event. The styles
  // limit the height: a content height of 200 still gives 148, and the text then scrolls.
  const [height, setHeight] = useState(0);
  return (
    <TextInput
      {...props}
      multiline
      numberOfLines={1}
      autoCapitalize="none"
      autoCorrect={false}
      onContentSizeChange={({ nativeEvent }) => setHeight(nativeEvent.contentSize.height)}
      style={[styles.multiline, !!props.value && { height }]}
    />
  );
}

/**
 * The score and course rows are centered and limited in width, for wide screens. The review row
 * spans the full width.
 */
const rowStyles = StyleSheet.create({
  score: { alignSelf: 'center', width: '100%', maxWidth: 540, paddingHorizontal: 20, paddingVertical: 8 },
  course: {
    alignSelf: 'center',
    width: '100%',
    maxWidth: layout.maxTabletWidth,
    paddingHorizontal: layout.baseMarginFromEdges,
    paddingVertical: 20,
  },
  review: { paddingHorizontal: layout.baseMarginFromEdges, paddingTop: 8 },
});

/**
 * Applied after `styles.box`, so the course variant's border of 0.5 replaces the default of 1.
 */
const boxStyles = StyleSheet.create({
  score: { borderRadius: 8, borderColor: colors.gray200 },
  course: { borderRadius: 8, borderColor: colors.gray200, borderWidth: 0.5 },
  review: { borderRadius: 2, borderColor: brandColors.backgroundDisabled },
});

// No outline, because the border of the box shows the focus.
const inputStyle = { flex: 1, lineHeight: 20, outlineStyle: 'solid', outlineWidth: 0 } as const;

/**
 * The heights depend on each other. An input of 42 plus two borders of 1 makes 44, which is the
 * minimum height of the box and the height of the text button. As the row aligns its items at the
 * bottom, the button stays beside the last line when a review grows. The fade lies above the
 * field, over the content of the screen, and lets touches through to it.
 */
const styles = StyleSheet.create({
  field: { backgroundColor: colors.white },
  fade: { position: 'absolute', top: -48, left: 0, right: 0, height: 48, pointerEvents: 'none' },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  box: { flex: 1, flexDirection: 'row', alignItems: 'center', minHeight: 44, borderWidth: 1 },
  focused: { borderColor: colors.blue600 },
  singleLine: { ...inputStyle, height: 42, paddingHorizontal: 16, color: colors.text900, fontSize: 14 },
  multiline: {
    ...inputStyle,
    ...brandFontsStyles.f15w400vf,
    minHeight: 42,
    maxHeight: 148,
    padding: 11,
    color: brandColors.contentPrimary,
  },
  send: { justifyContent: 'center', height: 44 },
  sendIcon: { alignItems: 'center', justifyContent: 'center', width: 40, height: 40, marginEnd: 6 },
  icon: { width: 20, height: 20 },
  replyBar: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    gap: 12,
    width: '100%',
    maxWidth: 540,
    paddingHorizontal: 20,
    paddingVertical: 8,
    backgroundColor: colors.white100,
  },
  replyText: { flex: 1, color: colors.gray700 },
  spacer: { position: 'relative' },
});
