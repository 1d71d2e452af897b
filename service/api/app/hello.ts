/*
 * Sends the app the server's Unix time together with the consent screen type and the service
 * switches, which come from the settings at each request.
 */
import { getUnixTime } from '../../clock';
import { createRouter } from '../../http/request';
import { settings } from '../../settings';

export const helloRoutes = createRouter();

helloRoutes.get('/common/hello', (c) => {
  const { consent_screen, switches } = settings;
  return c.json({
    timestamp: getUnixTime(),
    consentScreenType: consent_screen,
    serviceSettings: { externalServices: { mobile: switches } },
  });
});
