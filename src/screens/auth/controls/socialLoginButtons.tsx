/*
 * Builds one button component per social provider from a single factory. Each reads the available
 * methods and the sign-in progress from the auth store, takes its handler from `useSocialAuth` and
 * leaves the drawing to `ProviderButton`. A provider that isn't available renders nothing.
 */
import { AppleAuth } from '@platform';
import { translate } from '@/locale';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import type { SocialProvider } from '@/modules/auth/authTypes';
import { type SocialAuthSource, useSocialAuth } from '@/modules/auth/useSocialAuth';
import { useValues } from '@/store';
import { ProviderButton } from './ProviderButton';

interface Props {
  source: SocialAuthSource;
  /** Called before the sign-in starts. */
  onPress?: () => void;
  isRebrandingStyle?: boolean;
}

const { getAuthMethods, getIsLoginLoading, getPendingAuthMethod } = authStoreChunk.props;

/** Creates the sign-in button of a provider. All of them are disabled during a sign-in. */
const createLoginButton = (provider: SocialProvider) =>
  function SocialLoginButton({ source, onPress, isRebrandingStyle }: Props) {
    // The loading flag disables all three buttons, while the pending method picks the one with the
    // spinner. During a Google sign-in, Google shows the spinner and the other two are just
    // disabled.
    const [authMethods, isLoginLoading, pendingMethod] = useValues([
      getAuthMethods,
      getIsLoginLoading,
      getPendingAuthMethod,
    ]);
    const { onAppleLoginPress, onFacebookLoginPress, onGoogleLoginPress } = useSocialAuth(source);
    const signInHandlers = { apple: onAppleLoginPress, google: onGoogleLoginPress, facebook: onFacebookLoginPress };
    // Apple needs support on the device as well as the store's permission; the other two depend on
    // the store alone.
    const availability = {
      apple: AppleAuth.isSupported && authMethods.isAppleAvailable,
      google: authMethods.isGoogleAvailable,
      facebook: authMethods.isFacebookAvailable,
    };

    // Must stay below the hooks, since React needs the same hooks in the same order when
    // availability changes between renders.
    if (!availability[provider]) return null;
    return (
      <ProviderButton
        title={translate(`screen_welcome.${provider}`)}
        icon={`${provider}Icon`}
        disabled={isLoginLoading}
        isLoading={isLoginLoading && pendingMethod === provider}
        isRebrandingStyle={isRebrandingStyle}
        onPress={() => {
          // Runs first, so the caller's work precedes the start of the sign-in.
          onPress?.();
          void signInHandlers[provider]();
        }}
      />
    );
  };

/**
 * Created once at module level. Calling the factory during a render would give React a new
 * component type each time and remount the button.
 */
export const AppleLoginButton = createLoginButton('apple');
export const GoogleLoginButton = createLoginButton('google');
export const FacebookLoginButton = createLoginButton('facebook');
