import { isResponse } from '@/api';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { getStoreValue } from '@/store';
import { quizService } from './quizServices';
import type { TQuizAnswersBody } from './quizTypes';

const guestsKey = 'unsentQuizAnswers-guest';
const getKey = () => `unsentQuizAnswers-${getStoreValue(getUserId) ?? 'guest'}`;
const getWaiting = (key: string) => marketingStorage.get(key) as TQuizAnswersBody | undefined;

/** Sends the answers. Until the service has said something to them they wait on the device, also over a restart. */
export async function saveAnswers(body: TQuizAnswersBody) {
  const key = getKey();
  marketingStorage.set(key, body);
  /** Newer answers, whose own request may fail, can have taken their place meanwhile. */
  function forget() {
    if (getWaiting(key)?.answers === body.answers) marketingStorage.delete(key);
  }
  try {
    await quizService(body);
    forget();
  } catch (error) {
    if (isResponse(error)) forget();
    throw error;
  }
}

export async function saveUnsentAnswers() {
  // Those of a guest who has signed in have gone along into the account.
  if (getKey() !== guestsKey) marketingStorage.delete(guestsKey);
  const body = getWaiting(getKey());
  if (body) await saveAnswers(body);
}
