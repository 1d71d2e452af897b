import { apiEndpoints, getApi } from '@/api';
import { type ApiUser, processUserInfo } from '@/legacy/userInfo';
import { writeCurrentProfileInfo } from '@/legacy/users';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { sendMessage } from '@/reporting';
import type { Thunk } from '@/store';

async function requestUserProfileInfo(userId: number | null) {
  if (!userId) return null;
  try {
    return await getApi().get<ApiUser>({
      url: apiEndpoints.userProfileInfoEndpoint,
      params: { user_id: userId },
      needs: ['id'],
    });
  } catch (error) {
    sendMessage('requestUserProfileInfo', error);
    return null;
  }
}

/** Brings a user's profile, who is the current one from then on. */
export const fetchUserInfo =
  (userId: number | null): Thunk<Promise<void>> =>
  async (dispatch) => {
    const info = processUserInfo(await requestUserProfileInfo(userId));
    if (info) dispatch(writeCurrentProfileInfo(info));
  };

/** The same for the signed-in user; nothing for a guest. */
export const fetchCurrentUserInfo = (): Thunk<Promise<void>> => (dispatch, getState) =>
  dispatch(fetchUserInfo(getUserId(getState())));
