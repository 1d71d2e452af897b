/** Passes functions of higher layers to lower ones. Sets the reporters first, because later steps can report errors. */

import { NetInfo, onStorageError } from '@platform';
import { apiConstants, apiEndpoints, setDebugLogger } from '@/api';
import { legacyReducers } from '@/legacy/legacyReducers';
import { crashReporter } from '@/modules/analytics/crashReporter';
import { reportEvent } from '@/modules/analytics/eventReporting';
import { requestLogger } from '@/modules/debug/debugLog';
import { sendMessage, setEventReporter, setErrorReporter } from '@/reporting';
import { onUserLeave, setLegacyReducers } from '@/store';
import { alertOnceIfNotStored } from '@/system';
import { clearCachesDirectory } from './temporaryFiles';

setEventReporter(reportEvent);
setErrorReporter(crashReporter.sendMessage);
setDebugLogger(requestLogger);
// Reachability is tested against the app's own production API, so "online" means that this server
// answers, not just that there is a network.
NetInfo.configure({ reachabilityUrl: apiConstants.apiProdUrl + apiEndpoints.commonHello });
setLegacyReducers(legacyReducers);
// If the user left in another tab, this tab deletes nothing. The deletion isn't awaited, so
// callers can't rely on the files being gone when the user has switched.
onUserLeave((isFromOtherTab) => !isFromOtherTab && void clearCachesDirectory());
// A storage error is reported each time, while `alertOnceIfNotStored` decides whether the user
// sees it.
onStorageError((error) => {
  sendMessage('storage', error);
  void alertOnceIfNotStored(error);
});
