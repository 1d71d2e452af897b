import { createReadTracker, createReadTrackersByKey, countAndJoinById, createPageLoader } from '@/api';
import { succeeds } from '@/core';
import { changeHubInfo, changeHubs, changeHubScores, getHubInfo, getHubScores } from '@/legacy/commonScores';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { type HubListItem, isHubNewForYou } from '@/records/hubs';
import type { PagedList } from '@/records/pagedList';
import type { VLScore } from '@/records/VLScore';
import { catchAndReport } from '@/reporting';
import type { Thunk } from '@/store';
import {
  type ApiHub,
  type HubListReply,
  requestHubInfo,
  requestHubList,
  requestHubScores,
  requestHubSubscription,
} from './hubServices';
import { reportResultViews } from './resultEvents';

/** What events say of a hub's list. */
export const getHubEventContext = (hubId: number) => ({ filters: [{ key: 'hub', value: String(hubId) }] });

const hubIconName = (imageBase: string) => imageBase.slice(imageBase.lastIndexOf('/') + 1);

const processHubInfo = ({ id, title, alias, featured, imageBase }: ApiHub): HubListItem => ({
  id,
  title,
  alias,
  featured: !!featured,
  icon: hubIconName(imageBase ?? ''),
});

/** First the hubs that suit the user, then those followed, then the rest. */
export function processHubList({ hubs, ...reply }: HubListReply) {
  const [preferred, subscribed] = [reply.preferred ?? [], reply.subscribed ?? []];
  const getRank = ({ id }: ApiHub) => [preferred.includes(id), subscribed.includes(id), true].indexOf(true);
  return hubs
    .filter(({ visible }) => visible)
    .sort((a, b) => getRank(a) - getRank(b))
    .map((hub) => processHubInfo({ ...hub, featured: preferred.includes(hub.id) || hub.featured }));
}

const catalogueReads = createReadTracker();
const getInfoReads = createReadTrackersByKey<number>();
const getScoreReads = createReadTrackersByKey<number>();

export const fetchHubList = (): Thunk<Promise<void>> => (dispatch) =>
  catalogueReads.newest(async (isWanted) => {
    const reply = await catchAndReport('requestHubList', undefined, requestHubList);
    if (!reply || !isWanted()) return;
    dispatch(changeHubs(processHubList(reply)));
  });

export const fetchHubInfo =
  (hubId: number): Thunk<Promise<void>> =>
  async (dispatch) => {
    if (isHubNewForYou(hubId)) return;
    await getInfoReads(hubId).newest(async (isWanted) => {
      const reply = await catchAndReport('requestHubInfo', undefined, () => requestHubInfo(hubId));
      if (!reply || !isWanted()) return;
      const { hub, preferred = false, subscribed = false } = reply;
      const counts = { scores: hub.stat?.scores_count ?? 0, subscribers: hub.stat?.followers_count ?? 0 };
      dispatch(changeHubInfo(hubId, { ...processHubInfo(hub), ...counts, featured: preferred, subscribed }));
    });
  };

/** Answers false when the request has failed. What the hub has shown stays then. */
export const fetchHubScores =
  (hubId: number, isMore: boolean): Thunk<Promise<boolean | undefined>> =>
  async (dispatch, getState) => {
    const getHeld = () => getHubScores(getState(), hubId);
    const pages = createPageLoader<PagedList<VLScore>>(getScoreReads(hubId), {
      ...countAndJoinById,
      getHeld,
      hold: (scores) => dispatch(changeHubScores(hubId, scores)),
      request: (page) => requestHubScores(hubId, page),
    });
    const offset = isMore ? getHeld().items.length : 0;
    const hasCome = await catchAndReport('requestHubScores', false, isMore ? pages.readNext : pages.reload);
    if (hasCome) {
      const { items, info } = getHeld();
      const list = { ...getHubEventContext(hubId), page: info.currentPage, offset, screen: 'HubMain' };
      reportResultViews(items.slice(offset), list);
    }
    return hasCome;
  };

/** The button changes only when the service has agreed. */
const changeHubSubscription =
  (hubId: number, subscribed: boolean): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (!(await succeeds(requestHubSubscription(hubId, subscribed), 'requestHubSubscription'))) return;
    const info = getHubInfo(getState(), hubId);
    if (!info) return;
    // An info that is still on its way was read before the change.
    getInfoReads(hubId).drop();
    dispatch(changeHubInfo(hubId, { ...info, subscribed }));
  };

export const updateHubSubscription =
  (hubId: number, subscribed: boolean): Thunk<Promise<void> | undefined> =>
  (dispatch) =>
    dispatch(runWhenSignedIn(() => dispatch(changeHubSubscription(hubId, subscribed))));
