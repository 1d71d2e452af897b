/*
 * Gathers what is reported about a push message into one flat object, without sending it. Device,
 * experiment and stored session data are joined with the campaign's attributes and the whole
 * message as JSON. If the attributes are missing or unreadable, the campaign's fields are
 * undefined and the rest is still filled in.
 */
import { abStoreChunk, type Experiment, getCountry, getUnifiedId } from '@/core';
import { deviceParams } from '@/modules/analytics/eventContext';
import { getDevice, getExperiments } from '@/modules/analytics/eventFields';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { deviceStorageEngine, persistStorageEngine } from '@/store';
import { getMessageAttributes, type PushMessage } from './pushMessage';

interface StoredValues {
  experiments?: Experiment[];
  session?: { id?: string };
  user?: { id?: number | null };
}
/**
 * Passed to both reads as the fallback for values that aren't stored.
 */
const emptyValues = { experiments: [], session: {}, user: {} } satisfies StoredValues;

/**
 * Returns the parameters of a push event. Reads the user and the session from storage, because a push can start the app
 * without loading them into the store.
 */
export function getAnalyticParams(message: PushMessage, pushToken: string | undefined) {
  const attributes = getMessageAttributes(message);
  const { experiments, session }: StoredValues = deviceStorageEngine.get(
    ['experiments', 'session'],
    abStoreChunk.getStorageKey(),
    emptyValues,
  );
  // The user is read from a different storage engine than the experiments and the session, so one
  // read can't cover all three.
  const { user }: StoredValues = persistStorageEngine.get(['user'], authStoreChunk.getStorageKey(), emptyValues);
  // Named fields come after the spreads and win over equal names in them. A sent time of 1500.7
  // becomes 1500, and a missing one stays undefined.
  return {
    ...getDevice(),
    ...getExperiments(experiments),
    ...deviceParams,
    subject: attributes.message,
    bm_campaign_name: attributes.campaign_name,
    bm_campaign_id: attributes.campaign_id,
    bm_action_name: attributes.action_name,
    url: attributes.url,
    push_type: attributes.push_type,
    push_sent_time: attributes.sent_timestamp && Math.trunc(attributes.sent_timestamp),
    push_title: attributes.title,
    push_message: attributes.message,
    notification: JSON.stringify(message),
    push_token: pushToken,
    type: 'kv_push_event',
    country: getCountry(),
    session_id: session?.id,
    unified_id: getUnifiedId(),
    user_id: user?.id,
  };
}
