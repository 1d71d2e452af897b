import { isResponse } from '@/api';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { getStoreValue, onUserLeave } from '@/store';
import { quizService, tourAnswersService } from './quizServices';
import { QuizTypes, type TQuizAnswersBody, type TQuizSavedAnswer } from './quizTypes';

interface UnsentAnswers extends TQuizAnswersBody {
  /** External id of the quiz, which is the key for loading the account's answers. */
  external_id?: number | string;
  /** Keys of the pages that the user has changed. If an earlier version stored none, all answers count as changed. */
  changedPages?: string[];
}

const keyOf = (userId: number | null) => `unsentQuizAnswers-${userId ?? 'guest'}` as const;
const getKey = () => keyOf(getStoreValue(getUserId));
const getUnsent = (key: ReturnType<typeof keyOf>) => marketingStorage.get(key) as UnsentAnswers | undefined;

/** Merges the changed answers into those of the account. A page without answers doesn't count as changed. */
function mergeAnswers({ answers, changedPages }: UnsentAnswers, saved: TQuizSavedAnswer[]) {
  const own = JSON.parse(answers) as { quiz_page_id: number; values: number[] }[];
  const pages = new Map(own.map(({ quiz_page_id, values }) => [quiz_page_id, values]));
  for (const { quiz_page_id, values = [] } of saved) {
    const isChanged = changedPages?.includes(`id${quiz_page_id}`) ?? true;
    if (isChanged && pages.get(quiz_page_id)?.length) continue;
    pages.set(
      quiz_page_id,
      values.map(({ answer_id }) => answer_id),
    );
  }
  return Array.from(pages, ([quiz_page_id, values]) => ({ quiz_page_id, values, type: QuizTypes.Question }));
}

/** Sends the changed answers. They are stored on the device until the service replies, in case the app restarts. */
export async function sendAnswers(answers: UnsentAnswers) {
  const key = getKey();
  const { changedPages: earlier = [] } = getUnsent(key) ?? {};
  marketingStorage.set(key, { ...answers, changedPages: [...earlier, ...(answers.changedPages ?? [])] });
  await sendUnsentAnswers();
}

/** Sends the stored answers. The service replaces all answers of an account, so the unchanged ones are read first. */
export async function sendUnsentAnswers() {
  const key = getKey();
  const waiting = getUnsent(key);
  if (!waiting) return;
  const saved = await tourAnswersService(waiting.external_id);

  // Meanwhile, another call may have sent the answers, or a guest may have signed in.
  const unsent = getUnsent(key);
  if (!unsent || key !== getKey()) return;

  /** Deletes the stored answers. Keeps newer ones, because their request may still fail. */
  function forget() {
    if (getUnsent(key)?.answers === unsent?.answers) marketingStorage.delete(key);
  }
  try {
    await quizService({ quiz_id: unsent.quiz_id, answers: JSON.stringify(mergeAnswers(unsent, saved)) });
    forget();
  } catch (error) {
    if (isResponse(error)) forget();
    throw error;
  }
}

// A guest who signs in keeps their unsent answers until they sign out. Otherwise, the next guest would send them.
onUserLeave((isElsewhere) => !isElsewhere && marketingStorage.delete(keyOf(null)));
