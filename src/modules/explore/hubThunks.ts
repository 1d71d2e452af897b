import { createReadTracker, createReadTrackersByKey, pageMergeMethods, createPageLoader } from '@/api';
import { succeeds } from '@/core';
import { changeHubInfo, changeHubs, changeHubScores, getHubInfo, getHubScores } from '@/legacy/commonScores';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { type HubListItem, isHubNewForYou } from '@/records/hubs';
import type { PagedList } from '@/records/pagedList';
import type { VLScore } from '@/records/VLScore';
import { sendMessage } from '@/reporting';
import { store, type Thunk } from '@/store';
import {
  type ApiHub,
  type HubListReply,
  requestHubInfo,
  requestHubList,
  requestHubScores,
  requestHubSubscription,
} from './hubServices';
import { reportResultViews } from './resultEvents';

/** Returns the event parameters for a hub's list of scores. */
export const getHubEventContext = (hubId: number) => ({ filters: [{ key: 'hub', value: String(hubId) }] });

const hubIconName = (imageBase: string) => imageBase.slice(imageBase.lastIndexOf('/') + 1);

const processHubInfo = ({ id, title, alias, featured, imageBase }: ApiHub): HubListItem => ({
  id,
  title,
  alias,
  featured: !!featured,
  icon: hubIconName(imageBase ?? ''),
});

/** Sorts the hubs: first those that suit the user, then those they follow, then the rest. */
export function processHubList({ hubs, ...reply }: HubListReply) {
  const [preferredIds, subscribedIds] = [reply.preferred ?? [], reply.subscribed ?? []];
  const getRank = ({ id }: ApiHub) => [preferredIds.includes(id), subscribedIds.includes(id), true].indexOf(true);
  return hubs
    .filter(({ visible }) => visible)
    .sort((a, b) => getRank(a) - getRank(b))
    .map((hub) => processHubInfo({ ...hub, featured: preferredIds.includes(hub.id) || hub.featured }));
}

const catalogueReadTracker = createReadTracker();
const getInfoReadTracker = createReadTrackersByKey<number>();
const getScoreReadTracker = createReadTrackersByKey<number>();

export const fetchHubList = (): Thunk<Promise<void>> => (dispatch) =>
  catalogueReadTracker.runLatest(async (isCurrent) => {
    const reply = await requestHubList().catch((error) => sendMessage('requestHubList', error));
    if (!reply || !isCurrent()) return;
    dispatch(changeHubs(processHubList(reply)));
  });

export const fetchHubInfo =
  (hubId: number): Thunk<Promise<void>> =>
  async (dispatch) => {
    if (isHubNewForYou(hubId)) return;
    await getInfoReadTracker(hubId).runLatest(async (isCurrent) => {
      const reply = await requestHubInfo(hubId).catch((error) => sendMessage('requestHubInfo', error));
      if (!reply || !isCurrent()) return;
      const { hub, preferred = false, subscribed = false } = reply;
      const counts = { scores: hub.stat?.scores_count ?? 0, subscribers: hub.stat?.followers_count ?? 0 };
      dispatch(changeHubInfo(hubId, { ...processHubInfo(hub), ...counts, featured: preferred, subscribed }));
    });
  };

/** Reloads a hub's scores, or loads the next page. Resolves to false if that fails; the loaded scores stay. */
export const fetchHubScores =
  (hubId: number, isNextPage: boolean): Thunk<Promise<boolean | undefined>> =>
  async (dispatch, getState) => {
    const getList = () => getHubScores(getState(), hubId);
    const pageLoader = createPageLoader<PagedList<VLScore>>(getScoreReadTracker(hubId), {
      ...pageMergeMethods,
      getList,
      setList: (scores) => dispatch(changeHubScores(hubId, scores)),
      request: (page) => requestHubScores(hubId, page),
    });
    const offset = isNextPage ? getList().items.length : 0;
    const hasLoaded = await (isNextPage ? pageLoader.readNext() : pageLoader.reload()).catch((error) => {
      sendMessage('requestHubScores', error);
      return false;
    });
    if (hasLoaded) {
      const { items, info } = getList();
      // A reload loads all pages again, but only counts as a view of the first.
      const page = isNextPage ? info.currentPage : 1;
      const listInfo = { ...getHubEventContext(hubId), page, offset, screen: 'HubMain' };
      reportResultViews(items.slice(offset, offset + info.perPage), listInfo);
    }
    return hasLoaded;
  };

/** Follows or unfollows a hub. The button doesn't change before the request has succeeded. */
async function changeHubSubscription(hubId: number, shouldSubscribe: boolean) {
  if (!(await succeeds(requestHubSubscription(hubId, shouldSubscribe), 'requestHubSubscription'))) return;
  const info = getHubInfo(store.getState(), hubId);
  if (!info) return;
  // Drop a running request for the hub's info. Its response can be from before the change.
  getInfoReadTracker(hubId).drop();
  store.dispatch(changeHubInfo(hubId, { ...info, subscribed: shouldSubscribe }));
}

export const updateHubSubscription =
  (hubId: number, shouldSubscribe: boolean): Thunk<Promise<void> | undefined> =>
  () =>
    runWhenSignedIn(() => changeHubSubscription(hubId, shouldSubscribe));
