import {
  apiEndpoints,
  baseResponseWithoutBody,
  checkReply,
  checkTaken,
  getApi,
  type HeaderParam,
  readReply,
} from '@/api';
import { isHubNewForYou } from '@/records/hubs';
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

export interface HubListReply {
  hubs: ApiHub[];
  preferred?: number[] | null;
  subscribed?: number[] | null;
}

export async function requestHubList() {
  const reply = await getApi().get<HubListReply>({ url: apiEndpoints.hubListEndpoint, needs: ['hubs'] });
  checkReply<unknown[]>(reply.hubs, 'list');
  return reply;
}

export const requestHubInfo = async (hub_id: number) =>
  readReply<{ hub: ApiHub; preferred?: boolean; subscribed?: boolean }>(
    await baseResponseWithoutBody(apiEndpoints.hubInfoEndpoint, { hub_id }),
    ['hub'],
  );

interface HubPage {
  scores: VLScore[];
  pageCount: number;
}

/** The new-for-you hub is one page of a search. */
export async function requestHubScores(
  hub_id: number,
  page: number,
  headerParams: HeaderParam[] = [],
): Promise<HubPage> {
  if (isHubNewForYou(hub_id)) {
    const found = page > 1 ? { scores: [] } : await performSearch({ hub_alias: 'new-for-you', page });
    return { scores: found.scores, pageCount: 1 };
  }
  const reply = await getApi().get<{ items: unknown[]; _meta?: { pageCount?: number } }>({
    url: apiEndpoints.hubScoresEndpoint,
    params: { hub_id, page, v: '1.2' },
    headerParams,
    needs: ['items'],
  });
  return { scores: processHubScoresSourceData(reply), pageCount: reply._meta?.pageCount || 1 };
}

export const requestHubSubscription = async (hub_id: number, subscribe: boolean) =>
  checkTaken(
    await baseResponseWithoutBody(apiEndpoints.hubSubscribeEndpoint, { hub_id }, subscribe ? 'post' : 'delete'),
  );
