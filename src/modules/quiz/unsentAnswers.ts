import { isResponse } from '@/api';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { getStoreValue, onDeparture } from '@/store';
import { quizService } from './quizServices';
import type { TQuizAnswersBody } from './quizTypes';

const keyOf = (userId: number | null) => `unsentQuizAnswers-${userId ?? 'guest'}`;
const getKey = () => keyOf(getStoreValue(getUserId));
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
  const body = getWaiting(getKey());
  if (body) await saveAnswers(body);
}

// A guest who signs in takes their answers along: when they leave, these aren't the next guest's.
onDeparture((isElsewhere) => !isElsewhere && marketingStorage.delete(keyOf(null)));
