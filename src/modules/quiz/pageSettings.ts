import type { ByPage, TQuizPage, TQuizPageSettings } from './quizTypes';

/** Returns undefined if the page has no settings or they can't be parsed. */
export function parsePageSettings(page: TQuizPage | undefined): TQuizPageSettings | undefined {
  try {
    return (JSON.parse(page?.settings ?? '') as TQuizPageSettings | null) ?? undefined;
  } catch {
    return undefined;
  }
}

/** Replaces each `{page key}` with the text for the first answer that the user selected on that page. */
export function fillContentWithReplacements(
  content: string,
  quizAnswers: ByPage<number[]>,
  placeholderTexts: TQuizPageSettings['answers'],
) {
  if (!placeholderTexts) return content;
  return content.replaceAll(/\{(.+?)\}/gs, (_, pageKey: string) => {
    const answerId = quizAnswers[pageKey]?.[0];
    return answerId === undefined ? '' : (placeholderTexts[pageKey]?.[answerId] ?? '');
  });
}
