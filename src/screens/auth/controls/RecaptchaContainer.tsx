/*
 * Connects the platform's `Recaptcha` component to the auth store. The store's flag opens the
 * captcha, and a solved one hands its token to the `verifyRecaptcha` thunk. Closing it, an error
 * and the back action all end in the same cleanup.
 */
import { useEffect, useRef } from 'react';
import { Image, StyleSheet } from 'react-native';
import { Recaptcha, type RecaptchaHandle } from '@platform';
import { translate } from '@/locale';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { useActions, useValues } from '@/store';
import { CommonTouchable, images, layoutHelpers } from '@/ui';

const { getIsRecaptchaShown, getRecaptcha } = authStoreChunk.props;
const { setIsLoginLoading, setIsRecaptchaShown, setRecaptchaActionParams } = authStoreChunk.actions;

/** Shows a captcha if the service requires one. The sign-in or sign-up only continues if the user solves it. */
export function RecaptchaContainer() {
  const [isRecaptchaShown, { domain, publicKey }] = useValues([getIsRecaptchaShown, getRecaptcha]);
  const actions = useActions({
    setIsLoginLoading,
    setIsRecaptchaShown,
    setRecaptchaActionParams,
    verifyRecaptcha: authThunks.verifyRecaptcha,
  });
  // The captcha is opened and closed by calls on this handle, not by a prop, so the store's flag
  // has to be carried over by the effect below.
  const recaptchaRef = useRef<RecaptchaHandle>(null);

  // Only opens. When the flag turns false nothing happens here, so code that ends the captcha has
  // to close the handle too, as `close` does.
  useEffect(() => {
    if (isRecaptchaShown) recaptchaRef.current?.open();
  }, [isRecaptchaShown]);

  // Resetting the flag matters for the next time: the effect reacts to a change, so a flag left at
  // true couldn't open the captcha again. The stored action parameters are dropped because the
  // action they belong to is abandoned.
  function close() {
    actions.setIsRecaptchaShown(false);
    recaptchaRef.current?.close();
    actions.setRecaptchaActionParams(null);
  }

  // Turns the loading state on before the request starts. The action parameters stay in the store
  // here, unlike in `close`.
  function onVerify(token: string) {
    actions.setIsLoginLoading(true);
    void actions.verifyRecaptcha({ token });
  }

  return (
    <Recaptcha
      ref={recaptchaRef}
      siteKey={publicKey}
      baseUrl={`https://${domain}`}
      headerComponent={
        <CommonTouchable aria-label={translate('actions.close')} onPress={close} style={styles.close}>
          <Image source={images.close} style={styles.icon} />
        </CommonTouchable>
      }
      onVerify={onVerify}
      onError={close}
      onBackRequest={close}
    />
  );
}

const { getResponsiveSizeExtended } = layoutHelpers;

const styles = StyleSheet.create({
  close: {
    position: 'absolute',
    top: 50,
    right: 10,
    zIndex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    width: getResponsiveSizeExtended(30),
    height: getResponsiveSizeExtended(30),
  },
  icon: { width: getResponsiveSizeExtended(20), height: getResponsiveSizeExtended(20), tintColor: 'white' },
});
