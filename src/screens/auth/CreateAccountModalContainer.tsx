import { useEffect } from 'react';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useValues } from '@/store';
import { CommonCreateAccountModalContainer } from './CommonCreateAccountModalContainer';
import { KoreanCreateAccountModalContainer } from './KoreanCreateAccountModalContainer';

export function CreateAccountModalContainer() {
  const [{ isLegallyConsentAvailable, consentScreenType }] = useValues([authStoreChunk.props.getAuthMethods]);
  useEffect(() => reportEvent(AnalyticsEvents.LANDING_SIGN_UP_SCREEN_VIEW), []);
  const needsConsents = isLegallyConsentAvailable && consentScreenType === 'korean';
  return needsConsents ? <KoreanCreateAccountModalContainer /> : <CommonCreateAccountModalContainer />;
}
