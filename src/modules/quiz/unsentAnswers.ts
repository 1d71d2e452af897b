import { isResponse } from '@/api';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { getStoreValue } from '@/store';
import { quizService } from './quizServices';
import type { TQuizAnswersBody } from './quizTypes';

const getKey = () => `unsentQuizAnswers-${getStoreValue(getUserId) ?? 'guest'}`;

/** Sends the answers. Until the service has said something to them they wait on the device, also over a restart. */
export async function saveAnswers(body: TQuizAnswersBody) {
  const key = getKey();
  marketingStorage.set(key, body);
  try {
    await quizService(body);
    marketingStorage.delete(key);
  } catch (error) {
    if (isResponse(error)) marketingStorage.delete(key);
    throw error;
  }
}

export async function saveUnsentAnswers() {
  const body = marketingStorage.get(getKey()) as TQuizAnswersBody | undefined;
  if (body) await saveAnswers(body);
}
