import { router } from '../../http/request';
import { now } from '../../state/clock';
import { state } from '../../state/state';

export const common = router();

common.get('/common/hello', (c) => {
  const { consent_screen, switches } = state.settings;
  return c.json({
    timestamp: now(),
    consentScreenType: consent_screen,
    serviceSettings: { externalServices: { mobile: switches } },
  });
});
