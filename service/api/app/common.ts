/*
 * Tells the app the current time, the consent screen to show and the switches for external
 * services, read from the settings at each request.
 */
import { now } from '../../clock';
import { router } from '../../http/request';
import { settings } from '../../settings';

export const common = router();

common.get('/common/hello', (c) => {
  const { consent_screen, switches } = settings;
  return c.json({
    timestamp: now(),
    consentScreenType: consent_screen,
    serviceSettings: { externalServices: { mobile: switches } },
  });
});
