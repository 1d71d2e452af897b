/*
 * Gathers the parameters that describe the circumstances of an event: user, session, network, open
 * score, experiments, time and device. `getCommonEventParams` reads them from the state it's given
 * and from device helpers, and leaves out the keys of some missing values by spreading a falsy
 * value. `getParameters` adds the search session and `deviceParams`, which are computed once when
 * the module loads. Where names collide, the later spread wins.
 */
import { abStoreChunk, device, getCountry, getUnifiedId, platform, systemStoreChunk } from '@/core';
import { getOpenScoreId } from '@/legacy/analytics';
import { getTrackingId } from '@/legacy/profile';
import { getUserProfileInfo } from '@/legacy/users';
import { getCurrentLocale } from '@/locale';
import { authStoreChunk, getUserId } from '@/modules/auth/authStoreChunk';
import { marketingStoreChunk } from '@/modules/marketing/marketingStoreChunk';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { getIdAnalytics, scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { type RootState, store } from '@/store';
import { screenMetrics } from '@/ui';
import { getDates, getDevice, getExperiments } from './eventFields';

/**
 * On Android, build number "2045317" gives version 2045000. One that doesn't end in three digits
 * isn't changed before the conversion.
 */
const { buildNumber, uniqueId } = device;

/** Parameters that stay the same until the app restarts, even if the language changes. */
export const deviceParams = {
  locale: getCurrentLocale(),
  lang: getCurrentLocale(),
  /** The build number. On Android, its last three digits become 0: they differ between builds of one release. */
  version: Number(platform.isAndroid ? buildNumber.replace(/\d{3}$/, '000') : buildNumber),
  device_id: uniqueId,
};

/**
 * Undefined without a `browse` session. Callers then leave the field out.
 */
export const getSearchSessionId = (state: RootState) => searchStoreChunk.props.getSearchSession(state).browse?.id;

/**
 * `item` depends on the open score's id, the other two fields on the current score. A score with a
 * falsy id still reports its `score_type`.
 */
function getScoreContext(state: RootState, getId: (score: ScoreRecord) => unknown) {
  const score = scoreStoreChunk.props.getCurrentScore(state);
  const id = score && getId(score);
  return {
    ...(getOpenScoreId(state) && { item: 'score' }),
    ...(!!id && { score_id: id }),
    ...(score && { score_type: score.isOfficial ? 'official' : 'regular' }),
  };
}

/** Returns the parameters that all events have, such as the user, the time and the device. */
export function getCommonEventParams(
  state: RootState,
  getScoreId = (score: ScoreRecord): unknown => score.idAnalytics,
) {
  const authMethod = authStoreChunk.props.getAuthMethod(state);
  // Without network data, `connection` is missing and `is_offline` holds the text "offline".
  const network = systemStoreChunk.props.getNetwork(state);
  // Sent in two forms: experiment 5 with variation 2 gives the lists [5] and [2], and `ab: { 5: 2
  // }`.
  const experiments = abStoreChunk.props.getExperiments(state);
  const trackingId = getTrackingId(state);
  // Also selects the profile for `user_registered`, which is null if there's no such profile.
  const userId = getUserId(state);
  return {
    auth: authMethod === 'no_auth' ? 'none' : authMethod,
    start_mode: marketingStoreChunk.props.getStartMode(state),
    launch: marketingStoreChunk.props.getLaunchCount(state),
    landscape: screenMetrics.isLandscape() ? 1 : 0,
    interaction_time: 0,
    play_time: 0,
    country: getCountry(),
    ...(network && { connection: network.type }),
    is_offline: network?.isConnected ? 'online' : 'offline',
    ...getScoreContext(state, getScoreId),
    ...getDates(),
    ...getDevice(),
    ...getExperiments(experiments),
    ab: Object.fromEntries(experiments.map(({ id, variation }) => [id, variation])),
    user_id: userId,
    unified_id: getUnifiedId(),
    user_registered: getUserProfileInfo(userId, state)?.dateCreated ?? null,
    session_id: abStoreChunk.props.getSession(state).id,
    ...(trackingId && { tracking_id: trackingId }),
  };
}

/** Returns the parameters that are added to all events sent through `collector/`. */
export function getParameters() {
  // One snapshot serves all fields, including the score id, which `getIdAnalytics` takes from the
  // state instead of the score passed to the callback.
  const state = store.getState();
  const searchSessionId = getSearchSessionId(state);
  return {
    ...getCommonEventParams(state, () => getIdAnalytics(state)),
    ...(searchSessionId && { search_session_id: searchSessionId }),
    ...deviceParams,
  };
}
