import { apiEndpoints, baseResponseWithoutBody, getApi, type HeaderParam, readReply } from '@/api';
import { isHubNewForYou } from '@/records/hubs';
import { processHubScoresSourceData, type VLScore } from '@/records/VLScore';
import { orReport } from '@/reporting';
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

export const requestHubList = () =>
  orReport('requestHubList', null, () =>
    getApi().get<HubListReply>({ url: apiEndpoints.hubListEndpoint, needs: ['hubs'] }),
  );

export const requestHubInfo = (hub_id: number) =>
  orReport('requestHubInfo', null, async () =>
    readReply<{ hub: ApiHub; preferred?: boolean; subscribed?: boolean }>(
      await baseResponseWithoutBody(apiEndpoints.hubInfoEndpoint, { hub_id }),
      ['hub'],
    ),
  );

/** The new-for-you hub is one page of a search. */
async function requestNewForYou(page: number) {
  const found = page > 1 ? { scores: [] } : await performSearch({ hub_alias: 'new-for-you', page });
  return found ? { scores: found.scores, pageCount: 1 } : null;
}

export const requestHubScores = (hub_id: number, page: number, headerParams: HeaderParam[] = []) =>
  orReport('requestHubScores', null, async (): Promise<{ scores: VLScore[]; pageCount: number } | null> => {
    if (isHubNewForYou(hub_id)) return requestNewForYou(page);
    const reply = await getApi().get<{ items: unknown[]; _meta?: { pageCount?: number } }>({
      url: apiEndpoints.hubScoresEndpoint,
      params: { hub_id, page, v: '1.2' },
      headerParams,
      needs: ['items'],
    });
    return { scores: processHubScoresSourceData(reply), pageCount: reply._meta?.pageCount || 1 };
  });

export const requestHubSubscription = (hub_id: number, subscribe: boolean) =>
  orReport('requestHubSubscription', null, async () => {
    const method = subscribe ? 'post' : 'delete';
    return (await baseResponseWithoutBody(apiEndpoints.hubSubscribeEndpoint, { hub_id }, method))?.status === 200;
  });
