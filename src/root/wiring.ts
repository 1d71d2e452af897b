/** Passes functions of higher layers to lower ones. Sets the reporters first, because later steps can report errors. */

import { NetInfo, onStorageError } from '@platform';
import { apiConstants, apiEndpoints, setDebugLogger } from '@/api';
import { buildTimeConfig } from '@/core';
import { legacyReducers } from '@/legacy/legacyReducers';
import { crashReporter } from '@/modules/analytics/crashReporter';
import { reportEvent } from '@/modules/analytics/eventReporting';
import { requestLogger } from '@/modules/debug/debugLog';
import { handleOpenDeepLinkURL } from '@/modules/score/deepLinkThunks';
import { setScoreLinkHandler } from '@/records/commentLinks';
import { sendMessage, setEventReporter, setErrorReporter } from '@/reporting';
import { onUserLeave, setLegacyReducers, store } from '@/store';
import { alertOnceIfNotStored } from '@/system';
import { clearCachesDirectory } from './temporaryFiles';

setEventReporter(reportEvent);
setErrorReporter(crashReporter.sendMessage);
setDebugLogger(requestLogger);
NetInfo.configure({ reachabilityUrl: apiConstants.apiProdUrl + apiEndpoints.commonHello });
setLegacyReducers(legacyReducers);
setScoreLinkHandler(new URL(buildTimeConfig.webHost).host, (link) => store.dispatch(handleOpenDeepLinkURL(link)));
onUserLeave((isFromOtherTab) => !isFromOtherTab && void clearCachesDirectory());
onStorageError((error) => {
  sendMessage('storage', error);
  void alertOnceIfNotStored(error);
});
