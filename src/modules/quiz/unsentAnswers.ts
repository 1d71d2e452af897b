import { isResponse } from '@/api';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { getStoreValue, onUserLeave } from '@/store';
import { quizService } from './quizServices';
import type { TQuizAnswersBody } from './quizTypes';

const keyOf = (userId: number | null) => `unsentQuizAnswers-${userId ?? 'guest'}` as const;
const getKey = () => keyOf(getStoreValue(getUserId));
const getUnsent = (key: ReturnType<typeof keyOf>) => marketingStorage.get(key) as TQuizAnswersBody | undefined;

/** Sends the answers. They are stored on the device until the service replies, in case the app restarts. */
export async function sendAnswers({ quiz_id, answers }: TQuizAnswersBody) {
  const key = getKey();
  marketingStorage.set(key, { quiz_id, answers });
  /** Deletes the stored answers. Keeps newer ones, because their request may still fail. */
  function forget() {
    if (getUnsent(key)?.answers === answers) marketingStorage.delete(key);
  }
  try {
    await quizService({ quiz_id, answers });
    forget();
  } catch (error) {
    if (isResponse(error)) forget();
    throw error;
  }
}

export async function sendUnsentAnswers() {
  const unsent = getUnsent(getKey());
  if (unsent) await sendAnswers(unsent);
}

// A guest who signs in keeps their unsent answers until they sign out. Otherwise, the next guest would send them.
onUserLeave((isElsewhere) => !isElsewhere && marketingStorage.delete(keyOf(null)));
