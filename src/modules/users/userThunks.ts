import { apiEndpoints, getApi, fetchUntilUpToDate } from '@/api';
import { writeCurrentProfileInfo } from '@/legacy/users';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { type ApiUser, processUserInfo } from '@/records/userInfo';
import { sendMessage } from '@/reporting';
import type { Thunk } from '@/store';

const requestUserProfileInfo = (userId: number) =>
  getApi().get<ApiUser>({ url: apiEndpoints.userProfileInfoEndpoint, params: { user_id: userId }, needs: ['id'] });

/** Loads a user's profile and stores it as the current one. */
export const fetchUserInfo =
  (userId: number | null): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (!userId) return;
    // The signed-in user's profile says how many users they follow, so following anybody makes the reply outdated.
    const keyPrefix = userId === getUserId(getState()) ? 'follow' : `follow ${userId}`;
    const user = await fetchUntilUpToDate(keyPrefix, () => requestUserProfileInfo(userId)).catch((error) =>
      sendMessage('requestUserProfileInfo', error),
    );
    const info = processUserInfo(user);
    if (info) dispatch(writeCurrentProfileInfo(info));
  };

/** Loads the signed-in user's profile. Does nothing for a guest. */
export const fetchCurrentUserInfo = (): Thunk<Promise<void>> => (dispatch, getState) =>
  dispatch(fetchUserInfo(getUserId(getState())));
