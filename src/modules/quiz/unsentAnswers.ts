import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { onUserLeave } from '@/store';
import type { ByPage } from './quizTypes';

/**
 * Returns the changed answers that an earlier version of the app couldn't send. It stored the body of the request for
 * each user, with the keys of the changed pages. Deletes the stored answers.
 */
export function takeUnsentAnswers(userId: number | null): ByPage<number[]> {
  const key = `unsentQuizAnswers-${userId ?? 'guest'}` as const;
  const { answers = '[]', changedPages } = marketingStorage.get(key, {}) as {
    answers?: string;
    changedPages?: string[];
  };
  marketingStorage.delete(key);
  const pages = JSON.parse(answers) as { quiz_page_id: number; values: number[] }[];
  const entries = pages.map(({ quiz_page_id, values }) => [`id${quiz_page_id}`, values] as const);
  return Object.fromEntries(entries.filter(([page]) => changedPages?.includes(page) ?? true));
}

// A guest who has signed in may have left some. Otherwise, the next guest would send them.
onUserLeave((isInOtherTab) => !isInOtherTab && marketingStorage.delete('unsentQuizAnswers-guest'));
