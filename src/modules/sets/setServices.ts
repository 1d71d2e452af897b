import {
  apiEndpoints,
  baseResponse,
  baseResponseWithoutBody,
  checkReply,
  getApi,
  isResponse,
  readErrorBody,
  readReply,
} from '@/api';
import type { PageInfo, ScoreSet, SetsList } from '@/legacy/users';
import { processUserScoresSourceData } from '@/records/VLScore';
import { orReport, sendMessage } from '@/reporting';

const { setsCollectionEndpoint, setCollectionEndpoint, scoreSetsEndpoint } = apiEndpoints;

interface Page<Item> {
  items?: Item[];
  _meta?: PageInfo;
}

/** One page of a user's sets, the newest first. Throws when it fails. */
export async function requestSets(userId: number, page?: number): Promise<SetsList> {
  const response = await baseResponseWithoutBody(setsCollectionEndpoint, { user_id: userId, page, order: 'date' });
  const { items = [], _meta: info = {} } = await readReply<Page<ScoreSet>>(response, ['items']);
  return { info, items };
}

/** A set with one page of its scores. Throws when it fails. */
export async function requestSet(setId: number, userId: number, page?: number) {
  const { set, scores } = await getApi().get<{ set: ScoreSet; scores: Page<unknown> }>({
    url: setCollectionEndpoint,
    params: { set_id: setId, user_id: userId, page, v: '1.2' },
    needs: ['set', 'scores'],
  });
  const { items, _meta: info = {} } = scores;
  return { set, info, scores: processUserScoresSourceData(checkReply<unknown[]>(items, 'list')) };
}

/** The new set; or why the service refuses it, as a text; or nothing. */
export async function requestCreateNewSet(title: string, description: string, isPrivate: boolean) {
  try {
    const payload = { title, description, is_private: isPrivate };
    return await getApi().post<ScoreSet>({ url: setCollectionEndpoint, payload, needs: ['id'] });
  } catch (error) {
    sendMessage('CREATE NEW SET', error);
    if (!isResponse(error)) return undefined;
    const refusal = await readErrorBody(error);
    if (!refusal) throw error;
    return refusal.message;
  }
}

export const requestDeleteSet = (setId: number) =>
  orReport('DELETE SET', false, async () => {
    const response = await baseResponseWithoutBody(setCollectionEndpoint, { set_id: setId }, 'delete');
    return !!response?.ok;
  });

/** The set as it is saved, or null. */
export const requestSetUpdate = (
  setId: number,
  title: string,
  description: string,
  isPrivate: boolean,
  scoreIds: number[],
) =>
  orReport('UPDATE SET', null, async () => {
    const body = { set_id: setId, title, description, is_private: isPrivate, scores: scoreIds };
    return readReply<ScoreSet>(await baseResponse(setCollectionEndpoint, body, 'put'), []);
  });

export const requestAddScoreToSet = (setId: number, scoreId: number) =>
  orReport('ADD SCORE TO SET', false, async () => {
    await getApi().post({ url: scoreSetsEndpoint, payload: { set_id: setId, score_id: scoreId }, needs: [] });
    return true;
  });

export const requestDeleteScoreToSet = (setId: number, scoreId: number) =>
  orReport('DELETE SCORE TO SET', false, async () => {
    const response = await baseResponseWithoutBody(scoreSetsEndpoint, { set_id: setId, score_id: scoreId }, 'delete');
    return response?.status === 200;
  });

/** The ids of the signed-in user's sets that hold a score. */
export const fetchScoreSetIds = (scoreId: number): Promise<number[]> =>
  orReport('fetchScoreSetIds', [], async () => {
    const response = await baseResponseWithoutBody(scoreSetsEndpoint, { score_id: scoreId });
    return (await readReply<{ exists: number[] }>(response, ['exists'])).exists;
  });
