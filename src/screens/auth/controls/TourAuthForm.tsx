/*
 * Provides the frame that the tour's two auth forms share: title, line for switching forms,
 * animated content and submit button. The calling form supplies its fields as `children` and its
 * state through `button`. Switching goes through the auth store's modal mode, so the owner of the
 * sheet needs no callback here.
 */
import type { ReactNode } from 'react';
import { Keyboard, Pressable, StyleSheet, View } from 'react-native';
import Animated, { LinearTransition } from 'react-native-reanimated';
import type { TranslationKey } from '@/locale';
import { authStoreChunk, TourAuthModalMode } from '@/modules/auth/authStoreChunk';
import { useActions } from '@/store';
import {
  AppText,
  brandColors,
  CommonTouchable,
  FadeAnimationComponent,
  layout,
  layoutHelpers,
  OnboardingTitleComponent,
  ThemedButton,
} from '@/ui';

interface Props {
  mode: TourAuthModalMode;
  title: string;
  isRebrandingExp: boolean;
  /**
   * `isFormFilled` and `isLoading` are separate because they affect the button differently: both
   * can disable it, but only the first changes its colours.
   */
  button: { text: string; testID: string; isFormFilled: boolean; isLoading: boolean; onPress: () => void };
  /** The form's error message, fields and hints. */
  children: ReactNode;
}

const { SIGN_IN, SIGN_UP } = TourAuthModalMode;

/**
 * Keyed by the form now shown, with `targetMode` as the form to show next: in `SIGN_UP` the link
 * leads to `SIGN_IN`, and the reverse. The `Record` type requires an entry for each mode.
 */
const switchLinks: Record<
  TourAuthModalMode,
  { question: TranslationKey; link: TranslationKey; targetMode: TourAuthModalMode }
> = {
  [SIGN_UP]: { question: 'screen_new_account.has_account', link: 'settings_screen.login_button', targetMode: SIGN_IN },
  [SIGN_IN]: { question: 'screen_login.has_account', link: 'screen_new_account.title', targetMode: SIGN_UP },
};

/** Switches between the sheet's sign-in and sign-up forms. */
function AuthSubTitleComponent({ mode, isBrandStyle }: { mode: TourAuthModalMode; isBrandStyle: boolean }) {
  const { setTourModalMode } = useActions({ setTourModalMode: authStoreChunk.actions.setTourModalMode });
  const { question, link, targetMode } = switchLinks[mode];
  const font = isBrandStyle ? 'f16w400vf' : undefined;

  // Asks for the keyboard to close first and changes the form in the next animation frame, so the
  // dismissal is requested while the old form's field is still mounted.
  function switchForm() {
    Keyboard.dismiss();
    requestAnimationFrame(() => setTourModalMode(targetMode));
  }
  return (
    <View style={styles.switchLine}>
      <AppText font={font} localized={question} oldColor={isBrandStyle ? undefined : 'additionalStaff'} />
      <CommonTouchable testID="Login button" hitSlop={8} onPress={switchForm}>
        <AppText font={font} localized={link} brandColor="additionalDefault" />
      </CommonTouchable>
    </View>
  );
}

/** Shared layout of the tour's sign-in and sign-up forms. */
export function TourAuthForm({ mode, title, isRebrandingExp, button, children }: Props) {
  // Takes `isFormFilled` out so that the spread below passes only the button's own props.
  const { isFormFilled, ...buttonProps } = button;
  // A tap on an empty part of the form closes the keyboard. `accessible={false}` keeps the wrapper
  // from merging its fields and buttons into one element for screen readers. `LinearTransition`
  // animates the content's layout changes, such as an error message appearing, over 700 ms. The
  // button's `disabled` follows the spread and also covers loading: a filled form that is loading
  // is disabled but keeps the `active` scheme, whereas an unfilled one gets `disable`.
  return (
    <FadeAnimationComponent withExiting={false} style={styles.form}>
      <Pressable accessible={false} focusable={false} onPress={Keyboard.dismiss}>
        {isRebrandingExp ? (
          <OnboardingTitleComponent title={title} contentStyle={styles.rebrandedTitle} />
        ) : (
          <AppText role="heading" oldColor="text900" textAlign="center" rawText={title} style={styles.title} />
        )}
        <AuthSubTitleComponent mode={mode} isBrandStyle={isRebrandingExp} />
        <Animated.View layout={LinearTransition.duration(700)}>{children}</Animated.View>
        <ThemedButton
          {...buttonProps}
          disabled={!isFormFilled || button.isLoading}
          scheme={isFormFilled ? 'active' : 'disable'}
          style={isRebrandingExp && [styles.rebrandedButton, isFormFilled && styles.rebrandedActive]}
        />
      </Pressable>
    </FadeAnimationComponent>
  );
}

const styles = StyleSheet.create({
  form: {
    flex: 0,
    alignSelf: 'center',
    maxWidth: layout.maxWidthTabletContainer,
    paddingHorizontal: 20,
    paddingTop: 8,
    paddingBottom: 24,
  },
  title: { fontSize: layoutHelpers.getResponsiveSizeExtended(24), fontWeight: '500' },
  rebrandedTitle: { paddingHorizontal: 0 },
  switchLine: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    marginVertical: 12,
  },
  rebrandedButton: { borderRadius: 30 },
  rebrandedActive: { backgroundColor: brandColors.accentBrand },
});
