import { apiEndpoints, getApi } from '@/api';
import { writeCurrentProfileInfo } from '@/legacy/users';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { type ApiUser, processUserInfo } from '@/records/userInfo';
import { orReport } from '@/reporting';
import type { Thunk } from '@/store';

const requestUserProfileInfo = (userId: number) =>
  orReport('requestUserProfileInfo', null, () =>
    getApi().get<ApiUser>({ url: apiEndpoints.userProfileInfoEndpoint, params: { user_id: userId }, needs: ['id'] }),
  );

/** Brings a user's profile, who is the current one from then on. */
export const fetchUserInfo =
  (userId: number | null): Thunk<Promise<void>> =>
  async (dispatch) => {
    const info = userId && processUserInfo(await requestUserProfileInfo(userId));
    if (info) dispatch(writeCurrentProfileInfo(info));
  };

/** The same for the signed-in user; nothing for a guest. */
export const fetchCurrentUserInfo = (): Thunk<Promise<void>> => (dispatch, getState) =>
  dispatch(fetchUserInfo(getUserId(getState())));
