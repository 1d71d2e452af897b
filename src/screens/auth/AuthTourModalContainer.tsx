/*
 * Renders the tour's bottom sheet while its flag in the auth store is set, with the sign-up or the
 * sign-in form depending on the mode in the store. A small component inside the sheet reacts to a
 * sign-in by closing it, and the sheet's `onClose` then clears the flag.
 */
import { translate } from '@/locale';
import { useIsRebrandingExp } from '@/modules/ab/experimentFlags';
import { authStoreChunk, TourAuthModalMode } from '@/modules/auth/authStoreChunk';
import { useCancelSignInOnLeave } from '@/modules/auth/signInAttempt';
import { useOnSignIn } from '@/modules/auth/useOnSignIn';
import { useActions, useValues } from '@/store';
import { BottomSheetComponent, BottomSheetScrollView, useBottomSheet } from '@/ui';
import { RecaptchaContainer } from './controls/RecaptchaContainer';
import { TourCreateAccountContainer } from './TourCreateAccountContainer';
import { TourSignInContainer } from './TourSignInContainer';

const { getIsOpenTourAuthModal, getIsVisible, getTourModalMode } = authStoreChunk.props;

/** Closes the sheet after a sign-in. Cancels a running sign-in if the user closes the sheet or switches forms. */
function CloseBottomSheetContainer({ mode }: { mode: TourAuthModalMode }) {
  useCancelSignInOnLeave(mode);
  // The hook needs the sheet around it, which is why this is a component of its own, rendered
  // among the sheet's children.
  const { close } = useBottomSheet();
  useOnSignIn(() => close());
  return null;
}

/** The tour's bottom sheet for signing in, or for signing up with only an email address. */
export function AuthTourModalContainer() {
  const [isOpen, isModalVisible, mode] = useValues([getIsOpenTourAuthModal, getIsVisible, getTourModalMode]);
  const { setIsOpenTourAuthModal } = useActions({
    setIsOpenTourAuthModal: authStoreChunk.actions.setIsOpenTourAuthModal,
  });
  const isRebrandingExp = useIsRebrandingExp(false);
  const isSignUp = mode === TourAuthModalMode.SIGN_UP;
  // The two forms are different components, so switching the mode unmounts one and mounts the
  // other, and their local state isn't carried over.
  const Form = isSignUp ? TourCreateAccountContainer : TourSignInContainer;

  // This has to stay below the hooks, which React must call in the same order on each render.
  if (!isOpen) return null;
  // The steps of the auth modal bring their own captcha. While that modal is visible, the sheet
  // leaves its own out, so that there is only one.
  return (
    <BottomSheetComponent
      label={translate(isSignUp ? 'screen_tour.create_account' : 'screen_tour.login_kivo_title')}
      enableDynamicSizing
      onClose={() => setIsOpenTourAuthModal(false)}
    >
      <BottomSheetScrollView keyboardShouldPersistTaps="handled">
        <Form isRebrandingExp={isRebrandingExp} />
        <CloseBottomSheetContainer mode={mode} />
      </BottomSheetScrollView>
      {!isModalVisible && <RecaptchaContainer />}
    </BottomSheetComponent>
  );
}
