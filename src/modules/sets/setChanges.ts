import { getResponseMessage } from '@/api';
import { succeeds } from '@/core';
import { getScoreMetaEvent } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import {
  requestAddScoreToSet,
  requestCreateNewSet,
  requestDeleteScoreToSet,
  requestDeleteSet,
  requestSet,
  requestSetUpdate,
} from './setServices';

/** Ids of the sets that a score is removed from (`deleted`) and added to (`added`). */
export interface SetChanges {
  deleted: number[];
  added: number[];
}

export async function addScoreToSetAsync(setId: number, score: ScoreRecord) {
  reportEvent(AnalyticsEvents.SET_SCORE_ADD, { item: 'score', item_id: score.id });
  const isAdded = await succeeds(requestAddScoreToSet(setId, score.id), 'ADD SCORE TO SET');
  if (isAdded) reportEvent(AnalyticsEvents.SET_SCORE_ADD_SUCCESS, getScoreMetaEvent(score));
  else reportEvent(AnalyticsEvents.SET_SCORE_ADD_FAIL);
  return isAdded;
}

export async function deleteScoreInSet(setId: number, scoreId: number) {
  const isDeleted = await succeeds(requestDeleteScoreToSet(setId, scoreId), 'DELETE SCORE TO SET');
  if (isDeleted) reportEvent(AnalyticsEvents.SET_SCORE_DELETE_SUCCESS, { item: 'score', item_id: scoreId });
  return isDeleted;
}

async function applyToSets(setIds: number[], sendChange: (setId: number) => Promise<boolean>) {
  const results = await Promise.all(setIds.map(sendChange));
  return setIds.filter((_, index) => results[index]);
}

/** Sends all changes in parallel. Resolves to those that succeeded. */
export async function updateScoreInSets(score: ScoreRecord, changes: SetChanges): Promise<SetChanges> {
  const [deleted, added] = await Promise.all([
    applyToSets(changes.deleted, (setId) => deleteScoreInSet(setId, score.id)),
    applyToSets(changes.added, (setId) => addScoreToSetAsync(setId, score)),
  ]);
  return { deleted, added };
}

/** Creates a set and adds `score`, if given. Resolves to the set, the service's error message or undefined. */
export async function createNewSetAsync(
  title: string,
  description: string,
  isPrivate: boolean,
  score?: ScoreRecord,
  key?: string,
) {
  try {
    const set = await requestCreateNewSet(title, description, isPrivate, key);
    const type = isPrivate ? 'private' : 'public';
    reportEvent(AnalyticsEvents.SET_NEW_CREATE_SUCCESS, { type, item: 'set', item_id: set.id });
    return { ...set, isScoreAdded: !!score && (await addScoreToSetAsync(set.id, score)) };
  } catch (error) {
    reportEvent(AnalyticsEvents.SET_NEW_CREATE_FAIL);
    sendMessage('CREATE NEW SET', error);
    return getResponseMessage(error);
  }
}

/** Resolves to the set's current title, description and privacy, which an update must contain, or to undefined. */
export const fetchLatestSet = (setId: number, userId: number) =>
  requestSet(setId, userId, 1)
    .then(({ set }) => set)
    .catch((error) => sendMessage('fetchSet', error));

/** Resolves to the saved set, or to undefined after a failure. */
export const updateSetAsync = (...changes: Parameters<typeof requestSetUpdate>) =>
  requestSetUpdate(...changes).catch((error) => sendMessage('UPDATE SET', error));

export async function deleteSetAsync(setId: number) {
  const isDeleted = await succeeds(requestDeleteSet(setId), 'DELETE SET');
  if (isDeleted) reportEvent(AnalyticsEvents.SET_DELETE_SUCCESS, { item: 'set', item_id: setId });
  return isDeleted;
}
