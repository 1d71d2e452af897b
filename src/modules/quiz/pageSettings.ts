import type { ByPage, TQuizPage, TQuizPageSettings } from './quizTypes';

/** Nothing for a page without settings, or with some that can't be read. */
export function parsePageSettings(page: TQuizPage | undefined): TQuizPageSettings | undefined {
  try {
    return (JSON.parse(page?.settings ?? '') as TQuizPageSettings | null) ?? undefined;
  } catch {
    return undefined;
  }
}

/** Puts in place of each `{page key}` the text for the first answer that the user chose on that page. */
export function fillContentWithReplacements(
  content: string,
  quizAnswers: ByPage<number[]>,
  texts: TQuizPageSettings['answers'],
) {
  if (!texts) return content;
  return content.replaceAll(/\{(.+?)\}/gs, (_, pageKey: string) => {
    const answerId = quizAnswers[pageKey]?.[0];
    return answerId === undefined ? '' : (texts[pageKey]?.[answerId] ?? '');
  });
}
