import { presentBottomSheetAlert } from '@/ui';

/** Tells of a change that the service took. Answers whether the user pressed its button. */
export async function showResult(message: string) {
  const answer = await presentBottomSheetAlert({
    title: 'sets.done',
    rawMessage: message,
    buttons: [{ id: 'done', style: 'default', text: 'sets.done' }],
  });
  return answer === 'done';
}
