import { isNetworkError } from '@/api';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { getStoreValue } from '@/store';
import { quizService } from './quizServices';
import type { TQuizAnswersBody } from './quizTypes';

const getKey = () => `unsentQuizAnswers-${getStoreValue(getUserId) ?? 'guest'}`;

/** Sends the answers. Those that find no network wait on the device, also over a restart. */
export async function saveAnswers(body: TQuizAnswersBody) {
  const key = getKey();
  marketingStorage.delete(key);
  try {
    await quizService(body);
  } catch (error) {
    if (isNetworkError(error)) marketingStorage.set(key, body);
    throw error;
  }
}

export async function saveUnsentAnswers() {
  const body = marketingStorage.get(getKey()) as TQuizAnswersBody | undefined;
  if (body) await saveAnswers(body);
}
