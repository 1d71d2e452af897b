import { useEffect } from 'react';
import { getNeedsConsents } from '@/modules/auth/authStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useValues } from '@/store';
import { CommonCreateAccountModalContainer } from './CommonCreateAccountModalContainer';
import { KoreanCreateAccountModalContainer } from './KoreanCreateAccountModalContainer';

export function CreateAccountModalContainer() {
  const [needsConsents] = useValues([getNeedsConsents]);
  useEffect(() => reportEvent(AnalyticsEvents.LANDING_SIGN_UP_SCREEN_VIEW), []);
  return needsConsents ? <KoreanCreateAccountModalContainer /> : <CommonCreateAccountModalContainer />;
}
