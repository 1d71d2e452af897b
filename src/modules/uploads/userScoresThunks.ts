import { getLibrarySearchText } from '@/legacy/library';
import {
  changeLoadingUserScoresStatusAction,
  getMyScoresSorting,
  replaceUserScoresAction,
  setSortingOfUserScoresAction,
} from '@/legacy/userScores';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { userScoresService } from './userScoresService';

const perPage = 15;

/** Loads the first page of the user's own uploads anew. */
export const updateMyScores = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  const userId = getUserId(getState());
  const sort = getMyScoresSorting(getState(), true);
  if (!userId || !sort) return;
  dispatch(setSortingOfUserScoresAction({ userId, sortKind: sort.kind, sortOrder: sort.order }));
  dispatch(changeLoadingUserScoresStatusAction(true));
  try {
    const searchText = getLibrarySearchText(getState());
    const page = await userScoresService.performGetUserScoresRequest(userId, { page: 1, sort, searchText, perPage });
    dispatch(replaceUserScoresAction({ userId, ...page, endReached: page.scores.length < perPage }));
  } catch (error) {
    sendMessage('updateUserScores', error);
  } finally {
    dispatch(changeLoadingUserScoresStatusAction(false));
  }
};
