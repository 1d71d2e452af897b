/*
 * Serves the quizzes of the catalogue in the client's language and keeps each visitor's answers.
 * The answers to a quiz are stored as one flat JSON list of answer ids, without page ids. Both
 * answer routes therefore use getChoices to work out which question an id belongs to. Saving
 * merges the new ids with the earlier ones from findAnswerIds and writes the whole list again.
 */
import { catalogueData } from '../../catalogueData';
import { db, queryFirstRow, executeUpdate } from '../../database/database';
import { badParams, notFound } from '../../http/errorResponses';
import { done } from '../../http/idempotency';
import { toNumber } from '../../http/params';
import { type Viewer, createRouter } from '../../http/request';
import type { Quiz, QuizAnswer, QuizPage } from '../../records';
import { translateQuizText } from '../../seed/quizTexts';
import { storeVisitorKey, getVisitorKey } from '../visitors';

export const quizRoutes = createRouter();

/** Translates an answer's title. Its value stays English, because the app stores and reports it. */
const toAnswerReply = ({ title, value = title, children, ...answer }: QuizAnswer, language: string): QuizAnswer => ({
  ...answer,
  title: translateQuizText(title, language),
  value,
  children: children?.map((child) => toAnswerReply(child, language)),
});

/**
 * A page of type social also needs its translated title inside the settings, and an image whose
 * URL starts with the origin of the request. The settings are sent as a string of JSON, so the
 * title must be put in before they are serialized.
 */
function toPageReply({ settings, title, content, answers, ...page }: QuizPage, { origin }: Viewer, language: string) {
  const translatedTitle = translateQuizText(title, language);
  const isSocial = page.type === 'social';
  return {
    ...page,
    title: translatedTitle,
    content: content && translateQuizText(content, language),
    answers: answers.map((answer) => toAnswerReply(answer, language)),
    settings: JSON.stringify(isSocial ? { ...settings, title: translatedTitle } : settings),
    ...(isSocial && { image_top: `${origin}/files/covers/quiz.svg` }),
  };
}

function findQuiz(id: number): Quiz {
  const quiz = catalogueData.quizzes.get(id);
  if (!quiz) throw notFound('Quiz');
  return quiz;
}

quizRoutes.get('/quiz/quiz', (c) => {
  const { pages, ...quiz } = findQuiz(c.var.params.id('id'));
  const language = c.req.header('Accept-Language') ?? 'en';
  return c.json({ ...quiz, ab_test: null, pages: pages.map((page) => toPageReply(page, c.var, language)) });
});

/**
 * An answer with children is only a group, so its children are the choices. An answer without
 * children is a choice itself.
 */
const getChoices = ({ answers }: QuizPage): QuizAnswer[] => answers.flatMap((answer) => answer.children ?? answer);

/** Returns the ids of all chosen answers, or an empty array if there are none. */
function findAnswerIds(visitorKey: string, { id }: Quiz) {
  const row = queryFirstRow(
    db.selectFrom('quizAnswers').select('answers').where('visitor', '=', visitorKey).where('quiz', '=', id),
  );
  return row ? (JSON.parse(row.answers) as number[]) : [];
}

/** Includes unanswered questions, because the app matches the entries to its questions by their position. */
quizRoutes.get('/quiz/question-answer', (c) => {
  const externalId = c.var.params.required('key');
  // The key is text, so the external id is converted before the comparison. An unknown key leads
  // to an empty list, not to an error.
  const quiz = [...catalogueData.quizzes.values()].find(({ external_id }) => String(external_id) === externalId);
  const selectedIds = quiz ? findAnswerIds(getVisitorKey(c), quiz) : [];
  if (!quiz || selectedIds.length === 0) return c.json([]);
  return c.json(
    quiz.pages
      .filter(({ type }) => type === 'question')
      .map((page) => {
        const choiceById = new Map(getChoices(page).map((choice) => [choice.id, choice]));
        // Ids that belong to other pages yield an empty array, which flatMap removes. From the
        // stored ids 523, 382, 358 and 999, page 37 gets 382 and 358 in this order, and 999
        // appears nowhere.
        const answers = selectedIds.flatMap((id) => choiceById.get(id) ?? []);
        return {
          quiz_page_id: page.id,
          values: answers.map(({ id, value, title }) => ({ answer_id: id, value: value ?? title })),
        };
      }),
  );
});

type AnsweredPage = { values: unknown[] };
const isAnswered = (page: unknown): page is AnsweredPage =>
  typeof page === 'object' && page !== null && 'values' in page && Array.isArray(page.values);

/** A question that comes without an answer keeps its earlier one, because the app only sends changed answers. */
quizRoutes.post('/quiz/question-answer', (c) => {
  const answeredPages = c.var.params.json('answers', 10_000);
  if (!Array.isArray(answeredPages) || !answeredPages.every(isAnswered))
    throw badParams('Send a list of answered pages');
  const quiz = findQuiz(c.var.params.id('quiz_id'));
  const visitorKey = getVisitorKey(c);
  // The page ids in the request are ignored, since the answer ids alone determine the question.
  const selectedIds = answeredPages.flatMap(({ values }) => values.map(toNumber));
  const previousIds = findAnswerIds(visitorKey, quiz);
  // A page keeps its earlier ids only if none of its choices is selected now. If 382 (page 37) and
  // 523 (page 43) are stored and 358 (page 37) arrives, page 37 changes to 358 and page 43 keeps
  // 523. A page sent with empty values also keeps its earlier answer.
  const unchangedIds = quiz.pages
    .map((page) => getChoices(page).map(({ id }) => id))
    .filter((choiceIds) => !choiceIds.some((id) => selectedIds.includes(id)))
    .flatMap((choiceIds) => previousIds.filter((id) => choiceIds.includes(id)));
  // This overwrites the earlier list, so the unchanged ids must be part of the new one. The set
  // removes ids that were sent twice.
  executeUpdate(
    db.replaceInto('quizAnswers').values({
      visitor: storeVisitorKey(visitorKey),
      quiz: quiz.id,
      answers: JSON.stringify([...new Set([...selectedIds, ...unchangedIds])]),
    }),
  );
  return done(c);
});
