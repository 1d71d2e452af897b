/*
 * Checks that `translatePage` replaces English texts with the built-in Spanish ones and leaves
 * translated pages alone.
 */
import { expect, test } from 'vitest';
import { Localization } from '@platform';

test('a question that the service only has in English is shown in the user’s language', async () => {
  Localization.locale = 'es-ES';
  // The module translates its texts while it loads, so the locale must be set before this import.
  // A static import would run first.
  const { translatePage } = await import('./quizConstants');
  const createPage = (title: string, answer: string) => ({
    id: 43,
    type: 'question',
    title,
    settings: '{}',
    answers: [{ id: 517, title: answer, value: 'Beginner' }],
  });
  expect(translatePage(createPage('How far have you come?', 'Beginner'))).toMatchObject({
    title: '¿Cómo valorarías tu nivel más alto tocando un instrumento musical?',
    answers: [{ title: 'Principiante', value: 'Beginner' }],
  });
  // These titles differ from their values, so the same object must come back.
  const translatedPage = createPage('¿Qué nivel tienes?', 'Empiezo');
  expect(translatePage(translatedPage)).toBe(translatedPage);
});
