/*
 * Sends the hub requests and hands the replies to the hub and feed thunks, which store them.
 * Nothing here catches a failed request, so each caller decides what a failure means. Both sources
 * of a hub's scores, the hub endpoint and the search, end up in the same paged form, so a caller
 * needn't know which one answered.
 */
import { apiEndpoints, checkReplyShape, getApi, type HeaderParam, createPageInfo, legacyApi } from '@/api';
import { isHubNewForYou } from '@/records/hubs';
import type { PagedList, PageInfo } from '@/records/pagedList';
import { processHubScoresSourceData, type VLScore } from '@/records/VLScore';
import { performSearch } from './performSearch';

export interface ApiHub {
  id: number;
  title: string;
  alias: string;
  visible?: boolean;
  featured?: boolean;
  imageBase?: string;
  stat?: { scores_count?: number; followers_count?: number };
}

/**
 * `preferred` and `subscribed` hold hub ids. `processHubList` treats null or a missing list as
 * empty.
 */
export interface HubListReply {
  hubs: ApiHub[];
  preferred?: number[] | null;
  subscribed?: number[] | null;
}

export async function requestHubList() {
  const reply = await getApi().get<HubListReply>({ url: apiEndpoints.hubListEndpoint, needs: ['hubs'] });
  checkReplyShape<unknown[]>(reply.hubs, 'list');
  return reply;
}

export const requestHubInfo = (hub_id: number) =>
  legacyApi.get<{ hub: ApiHub; preferred?: boolean; subscribed?: boolean }>({
    url: apiEndpoints.hubInfoEndpoint,
    params: { hub_id },
    needs: ['hub'],
  });

/** Requests a page of a hub's scores. The new-for-you hub has a single page, which comes from the search. */
export async function requestHubScores(
  hub_id: number,
  page: number,
  headerParams: HeaderParam[] = [],
): Promise<PagedList<VLScore>> {
  // No reply metadata reaches `createPageInfo` here, unlike for other hubs below.
  if (isHubNewForYou(hub_id))
    return { items: (await performSearch({ hub_alias: 'new-for-you', page })).scores, info: createPageInfo(page) };
  const reply = await getApi().get<{ items: unknown[]; _meta?: PageInfo }>({
    url: apiEndpoints.hubScoresEndpoint,
    params: { hub_id, page, v: '1.2' },
    headerParams,
    needs: ['items'],
  });
  return { items: processHubScoresSourceData(reply), info: createPageInfo(page, reply._meta) };
}

/**
 * The same endpoint and parameters serve both directions: POST follows the hub, DELETE unfollows
 * it.
 */
export const requestHubSubscription = (hub_id: number, shouldSubscribe: boolean) =>
  legacyApi[shouldSubscribe ? 'post' : 'delete']({
    url: apiEndpoints.hubSubscribeEndpoint,
    params: { hub_id },
    needs: [],
  });
