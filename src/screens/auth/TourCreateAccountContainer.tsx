/*
 * Connects the tour's sign-up form to the auth store. The email address is kept in the store
 * instead of in local state, so it outlives this component, and createAccount is called without
 * arguments. Typing writes to the store through setTourEmail, and both the button and the
 * keyboard's submit key end in submit. The error and the loading flag come from the same store
 * chunk.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { authStoreChunk, TourAuthModalMode } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, useActions, useValues } from '@/store';
import { AppText, colors } from '@/ui';
import { EmailInput } from './controls/EmailInput';
import { ErrorComponent } from './controls/ErrorComponent';
import { TourAuthForm } from './controls/TourAuthForm';

const { getError, getIsLoginLoading, getTourEmail } = authStoreChunk.props;

/** The tour's sign-up form, which only asks for an email address. */
export function TourCreateAccountContainer({ isRebrandingExp }: { isRebrandingExp: boolean }) {
  const [error, isLoading, email] = useValues([getError, getIsLoginLoading, getTourEmail]);
  // Here createAccount stands for createAccountTour, not for the thunk that SignUpForm uses under
  // the same name.
  const { createAccount, setErrorCustom, setTourEmail } = useActions({
    createAccount: authThunks.createAccountTour,
    setErrorCustom: authStoreChunk.actions.setErrorCustom,
    setTourEmail: authStoreChunk.actions.setTourEmail,
  });

  // Reads the error straight from the store, so that the rendered value needn't be a dependency.
  // With it as one, each change of the error would report the form as shown again.
  useEffect(() => {
    reportEvent(AnalyticsEvents.NEW_ACCOUNT_EMAIL_SHOW);
    // Clear a Facebook error, because an alert has already shown it. Other errors stay when the sheet is reopened.
    if (getStoreValue(getError) === 'facebook') setErrorCustom(null);
  }, [setErrorCustom]);

  function submit() {
    // The submit key gets here without passing the button's checks, so both are repeated. A field
    // holding only spaces trims to an empty string and starts nothing.
    if (!isLoading && email.trim()) void createAccount();
  }
  // The error goes together with the text, because otherwise an emptied field would still be
  // marked as wrong, with the old message above it.
  function clearEmail() {
    setErrorCustom(null);
    setTourEmail('');
  }

  return (
    <TourAuthForm
      mode={TourAuthModalMode.SIGN_UP}
      title={translate('screen_tour.create_account')}
      isRebrandingExp={isRebrandingExp}
      button={{
        text: translate(isRebrandingExp ? 'screen_tour.create_account' : 'screen_new_account.title'),
        testID: 'Create account button',
        isFormFilled: !!email.trim(),
        isLoading,
        onPress: submit,
      }}
    >
      <ErrorComponent error={error} />
      <EmailInput
        isBottomSheetInput
        isBrandStyle={isRebrandingExp}
        email={email}
        setEmail={setTourEmail}
        clearEmail={clearEmail}
        error={!!error}
        placeholder={translate('screen_tour.enter_email')}
        testID="Email input"
        onSubmitEditing={submit}
      />
      <View style={styles.notice}>
        <AppText localized="screen_tour.generate_password" oldColor="text900" style={styles.noticeText} />
      </View>
    </TourAuthForm>
  );
}

const styles = StyleSheet.create({
  notice: { marginVertical: 12, padding: 12, borderRadius: 8, backgroundColor: colors.cyan },
  noticeText: { fontSize: 14, lineHeight: 20 },
});
