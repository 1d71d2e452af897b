import {
  apiEndpoints,
  baseResponse,
  baseResponseWithoutBody,
  checkReplyShape,
  checkAccepted,
  getApi,
  createPageInfo,
  readReply,
} from '@/api';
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
  const response = await baseResponseWithoutBody(setsCollectionEndpoint, { user_id: userId, page, order: 'date' });
  const { items, _meta } = await readReply<Page<ScoreSet>>(response, ['items']);
  return { items, info: createPageInfo(page, _meta) };
}

/** Requests a set with one page of its scores. */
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

export const requestDeleteSet = async (setId: number) =>
  checkAccepted(await baseResponseWithoutBody(setCollectionEndpoint, { set_id: setId }, 'delete'));

/**
 * Resolves to the saved set. `scoreIds` only sorts the scores that are already in the set: the service ignores other
 * ids and still reports success.
 */
export async function requestSetUpdate(
  setId: number,
  title: string,
  description: string,
  isPrivate: boolean,
  scoreIds: number[],
) {
  const body = { set_id: setId, title, description, is_private: isPrivate, scores: scoreIds };
  return readReply<ScoreSet>(await baseResponse(setCollectionEndpoint, body, 'put'), []);
}

export const requestAddScoreToSet = (setId: number, scoreId: number) =>
  getApi().post({ url: scoreSetsEndpoint, payload: { set_id: setId, score_id: scoreId }, needs: [] });

export const requestDeleteScoreToSet = async (setId: number, scoreId: number) =>
  checkAccepted(await baseResponseWithoutBody(scoreSetsEndpoint, { set_id: setId, score_id: scoreId }, 'delete'));

/** Requests the ids of the signed-in user's sets that contain a score. */
export async function fetchScoreSetIds(scoreId: number) {
  const response = await baseResponseWithoutBody(scoreSetsEndpoint, { score_id: scoreId });
  return (await readReply<{ exists: number[] }>(response, ['exists'])).exists;
}
