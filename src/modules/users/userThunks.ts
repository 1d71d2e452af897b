import { apiEndpoints, getApi, fetchUntilUnchanged } from '@/api';
import { writeCurrentProfileInfo } from '@/legacy/users';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { type ApiUser, processUserInfo } from '@/records/userInfo';
import { catchAndReport } from '@/reporting';
import type { Thunk } from '@/store';

const requestUserProfileInfo = (userId: number) =>
  getApi().get<ApiUser>({ url: apiEndpoints.userProfileInfoEndpoint, params: { user_id: userId }, needs: ['id'] });

/** Brings a user's profile, who is the current one from then on. */
export const fetchUserInfo =
  (userId: number | null): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (!userId) return;
    // Whom the user follows counts in their own profile.
    const follows = userId === getUserId(getState()) ? 'follow' : `follow ${userId}`;
    const user = await catchAndReport('requestUserProfileInfo', undefined, () =>
      fetchUntilUnchanged(follows, () => requestUserProfileInfo(userId)),
    );
    const info = processUserInfo(user);
    if (info) dispatch(writeCurrentProfileInfo(info));
  };

/** The same for the signed-in user; nothing for a guest. */
export const fetchCurrentUserInfo = (): Thunk<Promise<void>> => (dispatch, getState) =>
  dispatch(fetchUserInfo(getUserId(getState())));
