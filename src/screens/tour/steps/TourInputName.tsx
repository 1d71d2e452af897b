/*
 * Renders the tour step that asks for the user's name. The typed text isn't kept here: each change
 * goes to the quiz store through `setUserName` and comes back as the value of the field.
 * Submitting from the keyboard checks that stored name with `validateButtonTour`, and moves to the
 * next step if it passes. Users who aren't authorized also get a link that makes the sign-in
 * visible through the auth store.
 */
import { useRef } from 'react';
import { ScrollView, StyleSheet, TextInput, View } from 'react-native';
import { useTimeout } from '@/core';
import { translate } from '@/locale';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { TourSteps, validateButtonTour } from '@/modules/tour/tourSteps';
import { goToNextTourStep } from '@/modules/tour/tourThunks';
import { getStoreValue, useActions, useValues } from '@/store';
import { AppText, brandColors, brandFonts, colors, CommonTouchable, FadeAnimationComponent, replacerText } from '@/ui';
import { scaleSize, tourStyles } from '../parts/tourStyles';
import { TourTitle } from '../parts/TourTitle';

/**
 * In milliseconds. It is longer than the 500 ms delay of the fade below, so the field isn't
 * focused before the fade starts.
 */
const focusDelay = 1000;

export function TourInputName({ isRebrandingExp }: { isRebrandingExp: boolean }) {
  const [userName, isAuthorized] = useValues([quizStoreChunk.props.getUserName, getIsAuthorized]);
  const { setUserName, showSignIn } = useActions({
    setUserName: quizStoreChunk.actions.setUserName,
    showSignIn: authStoreChunk.actions.setIsVisible,
  });
  const inputRef = useRef<TextInput>(null);
  const label = translate('marketing.enter_your_name');

  // Reads the visibility when the timer fires, not when the step renders, because the user may
  // have opened the sign-in during that second. In that case the `||` stops before `focus()`, so
  // that the field doesn't take the focus from the sign-in.
  useTimeout(() => getStoreValue(authStoreChunk.props.getIsVisible) || inputRef.current?.focus(), focusDelay);

  // With `handled`, a tap on the login link works while the keyboard is open. By default, the
  // first tap would only close the keyboard.
  return (
    <FadeAnimationComponent delay={500} exitDuration={1000}>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.step}>
        <TourTitle
          title={replacerText({ text: translate('marketing.lets_get_started') })}
          subTitle={translate('marketing.create_your_account')}
          isRebrandingExp={isRebrandingExp}
        />
        <View style={tourStyles.column}>
          <TextInput
            ref={inputRef}
            aria-label={label}
            placeholder={` ${label}`}
            placeholderTextColor={brandColors.contentSecondary}
            value={userName}
            maxLength={20}
            autoComplete="name"
            enterKeyHint="next"
            onChangeText={(name) => void setUserName(name)}
            onSubmitEditing={() => validateButtonTour(TourSteps.NAME_INPUT_SCREEN, userName) && goToNextTourStep()}
            style={[styles.field, !isRebrandingExp && styles.classicField]}
          />
          {!isAuthorized && (
            <View style={[styles.account, !isRebrandingExp && styles.centered]}>
              <AppText
                font="f15w400vf"
                adaptiveSize
                brandColor="contentSecondary"
                rawText={`${translate('screen_new_account.has_account')} `}
              />
              <CommonTouchable hitSlop={12} onPress={() => showSignIn(true)}>
                <AppText font="f15w450" adaptiveSize localized="settings_screen.login_button" style={styles.link} />
              </CommonTouchable>
            </View>
          )}
        </View>
      </ScrollView>
    </FadeAnimationComponent>
  );
}

/**
 * `classicField` comes after `field` in the style array, so its radius of 8 replaces the scaled
 * 28.
 */
const styles = StyleSheet.create({
  step: { flexGrow: 1, justifyContent: 'center' },
  field: {
    height: scaleSize(56),
    marginVertical: scaleSize(20),
    paddingHorizontal: scaleSize(20),
    borderRadius: scaleSize(28),
    backgroundColor: brandColors.backgroundInactive,
    color: colors.text900,
    fontFamily: brandFonts.regular,
    fontSize: scaleSize(20),
  },
  classicField: { borderRadius: 8, textAlign: 'center' },
  account: { flexDirection: 'row', flexWrap: 'wrap' },
  centered: { justifyContent: 'center' },
  link: { textDecorationLine: 'underline' },
});
