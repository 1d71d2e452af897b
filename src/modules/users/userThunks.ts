import { getApi } from '@/api';
import { type ApiUser, processUserInfo } from '@/legacy/userInfo';
import { writeCurrentProfileInfo } from '@/legacy/users';
import { sendMessage } from '@/reporting';
import type { Thunk } from '@/store';

async function requestUserProfileInfo(userId: number) {
  if (!userId) return null;
  try {
    return await getApi().get<ApiUser>({ url: '/user/profile/info', params: { user_id: userId }, needs: ['id'] });
  } catch (error) {
    sendMessage('requestUserProfileInfo', error);
    return null;
  }
}

/** Brings a user's profile, who is the current one from then on. */
export const fetchUserInfo =
  (userId: number): Thunk<Promise<void>> =>
  async (dispatch) => {
    const info = processUserInfo(await requestUserProfileInfo(userId));
    if (info) dispatch(writeCurrentProfileInfo(info));
  };
