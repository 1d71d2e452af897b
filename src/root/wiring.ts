/** Who hears of what: the slots that lower layers offer, filled from above. Reporters come first, others report at once. */

import { onStorageError } from '@platform';
import { setDebugLog } from '@/api';
import { buildConfig } from '@/core';
import { legacyReducers } from '@/legacy/legacyReducers';
import { crashReporter } from '@/modules/analytics/crashReporter';
import { setRoundTask } from '@/modules/analytics/eventBuffer';
import { reportEvent } from '@/modules/analytics/eventReporting';
import { requestLog } from '@/modules/debug/debugLog';
import { updateRecentlyScores } from '@/modules/explore/viewUpload';
import { handleOpenDeepLinkURL } from '@/modules/score/deepLinkThunks';
import { setScoreLinks } from '@/records/commentLinks';
import { sendMessage, setEventReporter, setMessageSender } from '@/reporting';
import { onDeparture, setLegacyReducers, store } from '@/store';
import { tellOnceIfNotKept } from '@/system';
import { deletePassingFiles } from './passingFiles';

setEventReporter(reportEvent);
setMessageSender(crashReporter.sendMessage);
setDebugLog(requestLog);
setLegacyReducers(legacyReducers);
setScoreLinks(new URL(buildConfig.webHost).host, (link) => store.dispatch(handleOpenDeepLinkURL(link)));
setRoundTask(() => void updateRecentlyScores());
onDeparture((isElsewhere) => !isElsewhere && void deletePassingFiles());
onStorageError((error) => {
  sendMessage('storage', error);
  void tellOnceIfNotKept(error);
});
