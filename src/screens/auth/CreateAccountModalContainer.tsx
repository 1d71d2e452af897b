/*
 * Picks the sign-up step for the modal: the Korean one if the user has to give separate consents,
 * otherwise the common one.
 */
import { useEffect } from 'react';
import { getNeedsSeparateConsents } from '@/modules/auth/authStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useValues } from '@/store';
import { CommonCreateAccountModalContainer } from './CommonCreateAccountModalContainer';
import { KoreanCreateAccountModalContainer } from './KoreanCreateAccountModalContainer';

export function CreateAccountModalContainer() {
  const [needsConsents] = useValues([getNeedsSeparateConsents]);
  // Reported here rather than in the two variants, so a change of `needsConsents` while the step
  // is open doesn't report it again.
  useEffect(() => reportEvent(AnalyticsEvents.LANDING_SIGN_UP_SCREEN_VIEW), []);
  return needsConsents ? <KoreanCreateAccountModalContainer /> : <CommonCreateAccountModalContainer />;
}
