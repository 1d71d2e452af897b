/** Who hears of what: the slots that lower floors offer, filled from above. Reporters come first, others report at once. */
import { onStorageError } from '@platform';
import { setDebugLog } from '@/api';
import { legacyReducers } from '@/legacy/legacyReducers';
import { crashReporter } from '@/modules/analytics/crashReporter';
import { reportEvent } from '@/modules/analytics/eventReporting';
import { requestLog } from '@/modules/debug/debugLog';
import { sendMessage, setEventReporter, setMessageSender } from '@/reporting';
import { setLegacyReducers } from '@/store';

setEventReporter(reportEvent);
setMessageSender(crashReporter.sendMessage);
setDebugLog(requestLog);
setLegacyReducers(legacyReducers);
onStorageError((error) => sendMessage('storage', error));
