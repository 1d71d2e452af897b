import { apiEndpoints, checkReplyShape, getApi, createPageInfo, legacyApi } from '@/api';
import type { ScoreSet, SetWithScores } from '@/legacy/users';
import type { PagedList, PageInfo } from '@/records/pagedList';
import { processUserScoresSourceData } from '@/records/VLScore';

const { setsCollectionEndpoint, setCollectionEndpoint, scoreSetsEndpoint } = apiEndpoints;

interface Page<Item> {
  items: Item[];
  _meta?: PageInfo;
}

/** Requests a page of a user's sets, newest first. */
export async function requestSets(userId: number, page: number): Promise<PagedList<ScoreSet>> {
  const { items, _meta } = await legacyApi.get<Page<ScoreSet>>({
    url: setsCollectionEndpoint,
    params: { user_id: userId, page, order: 'date' },
    needs: ['items'],
  });
  return { items, info: createPageInfo(page, _meta) };
}

export async function requestSet(setId: number, userId: number, page: number): Promise<SetWithScores> {
  const { set, scores } = await getApi().get<{ set: ScoreSet; scores: Page<unknown> }>({
    url: setCollectionEndpoint,
    params: { set_id: setId, user_id: userId, page, v: '1.2' },
    needs: ['set', 'scores'],
  });
  const items = processUserScoresSourceData(checkReplyShape<unknown[]>(scores.items, 'list'));
  return { set, items, info: createPageInfo(page, scores._meta) };
}

export const requestCreateNewSet = (title: string, description: string, isPrivate: boolean, key?: string) =>
  getApi().post<ScoreSet>({
    url: setCollectionEndpoint,
    key,
    payload: { title, description, is_private: isPrivate },
    needs: ['id'],
  });

export const requestDeleteSet = (setId: number) =>
  legacyApi.delete({ url: setCollectionEndpoint, params: { set_id: setId }, needs: [] });

/**
 * Resolves to the saved set. `scoreIds` only changes the order of the set's scores. Those that it lacks come last, in
 * their old order. The service ignores ids of other scores, and still reports success.
 */
export function requestSetUpdate(
  setId: number,
  title: string,
  description: string,
  isPrivate: boolean,
  scoreIds: number[],
) {
  const payload = { set_id: setId, title, description, is_private: isPrivate, scores: scoreIds };
  return legacyApi.put<ScoreSet>({ url: setCollectionEndpoint, payload, needs: [] });
}

export const requestAddScoreToSet = (setId: number, scoreId: number) =>
  getApi().post({ url: scoreSetsEndpoint, payload: { set_id: setId, score_id: scoreId }, needs: [] });

export const requestDeleteScoreToSet = (setId: number, scoreId: number) =>
  legacyApi.delete({ url: scoreSetsEndpoint, params: { set_id: setId, score_id: scoreId }, needs: [] });

/** Requests the ids of the signed-in user's sets that contain a score. */
export async function fetchScoreSetIds(scoreId: number) {
  const { exists } = await legacyApi.get<{ exists: number[] }>({
    url: scoreSetsEndpoint,
    params: { score_id: scoreId },
    needs: ['exists'],
  });
  return exists;
}
