/*
 * Sends requests to the quiz endpoints and checks what they store, reject and translate. The
 * service is reset before each test, so no saved answers carry over.
 */
import { beforeEach, expect, test } from 'vitest';
import { callTestControl, createApiKeyHeaders, send, createAccessToken } from '../../testClient';

beforeEach(async () => {
  await callTestControl('reset', {});
});

/**
 * The pages are out of quiz order on purpose, and 999 isn't a choice of any question, so the reply
 * must sort the pages and drop that id.
 */
const answersJson = JSON.stringify([
  { quiz_page_id: 43, values: [523], type: 'question' },
  { quiz_page_id: 37, values: [382, 358, 999], type: 'question' },
]);

test('saved answers are returned in the order of the quiz, and only to the guest who gave them', async () => {
  const guest = createApiKeyHeaders('a guest');
  const getSavedAnswers = async (key: number, headers = guest) =>
    (await send('GET /quiz/question-answer', { key }, '', headers)).body;
  expect(await getSavedAnswers(2)).toEqual([]);
  await send('POST /quiz/question-answer', { quiz_id: 25, answers: answersJson }, '', guest);
  // Pages 40 and 85 were not answered but still appear with empty values. Within page 37, the
  // answers keep the order in which they were sent, 382 before 358.
  expect(await getSavedAnswers(2)).toEqual([
    {
      quiz_page_id: 37,
      values: [
        { answer_id: 382, value: 'Cello' },
        { answer_id: 358, value: 'Piano' },
      ],
    },
    { quiz_page_id: 40, values: [] },
    { quiz_page_id: 43, values: [{ answer_id: 523, value: 'Intermediate' }] },
    { quiz_page_id: 85, values: [] },
  ]);
  expect(await getSavedAnswers(3)).toEqual([]);
  expect(await getSavedAnswers(2, createApiKeyHeaders('another guest'))).toEqual([]);
});

// The cases are an object instead of a list, an entry that isn't an object, an entry without
// values, and text that can't be parsed.
test.each(['{}', '[1]', '[{"quiz_page_id":37}]', 'no JSON'])(
  'answers sent as %s are rejected',
  async (invalidAnswers) => {
    expect(
      (await send('POST /quiz/question-answer', { quiz_id: 25, answers: invalidAnswers }, await createAccessToken(1)))
        .status,
    ).toBe(422);
  },
);

const getPages = async (language: string) =>
  (await send('GET /quiz/quiz', { id: 25 }, '', { ...createApiKeyHeaders(), 'Accept-Language': language })).body.pages;

// French stands for a language without translations, which falls back to English.
test.each([
  ['de-DE', 'Was spielen Sie?', 'Klavier'],
  ['ja-JP', 'どの楽器を演奏しますか？', 'ピアノ'],
  ['fr-FR', 'What do you play?', 'Piano'],
])('for %s, the quiz asks "%s" and keeps the English values of the answers', async (language, question, answer) => {
  const [page] = await getPages(language);
  expect(page.title).toBe(question);
  expect(page.answers[0].children[0]).toEqual({ id: 358, title: answer, value: 'Piano' });
});

// The settings of a page arrive as a JSON string inside the JSON reply, so they have to be parsed
// separately.
test('the last page calls the players of a rare instrument "musicians"', async () => {
  const banjo = 388;
  expect(JSON.parse((await getPages('en')).at(-1).settings).answers.id37[banjo]).toBe('musicians');
});
