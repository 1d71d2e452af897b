/*
 * Builds three quizzes from question pages and a closing page without a question. The answers are
 * numbered in steps of 3 from a given first id, and these ids tie the data together:
 * playersByAnswer turns instrument ids into words for the {id37} placeholder, and annasQuizAnswers
 * picks ids from four pages. The English titles are also the keys of the table in quizTexts.ts, so
 * a changed title needs a changed row there.
 */
import type { Quiz, QuizAnswer, QuizPage } from '../records';

/** Creates the answers of a page. Their ids must match those of the quiz that is built into the app. */
const createAnswers = (firstId: number, titleList: string): QuizAnswer[] =>
  titleList.split(', ').map((title, i) => ({ id: firstId + i * 3, title }));

function createQuestionPage(
  id: number,
  name: string,
  title: string,
  multiple: boolean,
  choices: QuizAnswer[],
): QuizPage {
  const settings = { multiple, quizType: 'question', skipNextAnswersIds: null, isInitTest: false };
  return { id, type: 'question', external_id: name, title, settings, answers: choices };
}

/** Creates a page without a question. `texts` fill placeholders such as {id37}, depending on the answer to page 37. */
function createEncouragementPage(
  id: number,
  title: string,
  content: string,
  texts: Record<string, Record<number, string>>,
): QuizPage {
  // The title is stored both here and on the page itself. The placeholder texts go into
  // settings.answers, while the page's own list of answers stays empty.
  const settings = {
    quizType: 'social_proof',
    multiple: false,
    skipNextAnswersIds: null,
    isInitTest: false,
    title,
    answers: texts,
  };
  return { id, type: 'social', external_id: 'social', title, content, settings, answers: [] };
}

/**
 * The ids 0 to 5 belong to groups. playersByAnswer and annasQuizAnswers refer to the children
 * instead: Piano is 358, Violin 361, and the strings run from 376 to 394.
 */
const instrumentPage = createQuestionPage(37, 'instrument', 'What do you play?', true, [
  { id: 0, title: 'Popular', children: createAnswers(358, 'Piano, Violin, Vocals, Trumpet, Saxophone, Percussion') },
  {
    id: 1,
    title: 'Strings',
    children: createAnswers(376, 'Guitar, Viola, Cello, Contrabass, Banjo, Ukulele, Other strings'),
  },
  { id: 2, title: 'Brass', children: createAnswers(532, 'Trombone, French horn, Tuba, Other brass') },
  { id: 3, title: 'Woodwinds', children: createAnswers(544, 'Flute, Clarinet, Oboe, Bassoon, Other woodwinds') },
  { id: 4, title: 'Free reeds and pipes', children: createAnswers(559, 'Organ, Accordion, Other free reeds') },
  { id: 5, title: 'Other', children: createAnswers(568, 'Another instrument') },
]);

/**
 * The 40 genres take the ids from 397 to 514, and 517 is already Beginner on the next page. A
 * genre inserted in the middle would shift the ids after it, and one added at the end would
 * collide with Beginner.
 */
const genrePage = createQuestionPage(40, 'genre', 'What do you like to hear?', true, [
  ...createAnswers(
    397,
    'Classical, Pop, Soundtrack, Rock, Jazz, Religious Music, Blues, Folk, Hip-Hop, Electronic, Country, New Age, Metal, Reggae & Ska, ' +
      'R&B Funk & Soul, Disco, Darkwave, World Music, Experimental, Comedy, Pop Rock, Christmas Music, Game Music, Singer-Songwriter, ' +
      'Modern Classical, Cinematic, Soul Pop, Alternative Rock, Indie Pop, Neoclassical, Piano Rock, Folk Pop, Dance Pop, ' +
      'Traditional Pop, Vocal Jazz, Electropop, Chamber Pop, Art Pop, Hard Rock, Other',
  ),
]);

const levelPage = createQuestionPage(
  43,
  'level',
  'How far have you come?',
  false,
  createAnswers(517, 'Beginner, I can read notation, Intermediate, Professional, Virtuoso'),
);

const agePage = createQuestionPage(
  85,
  'age',
  'How old are you?',
  false,
  createAnswers(601, 'Under 18, 18 to 29, 30 to 44, 45 to 59, 60 or more'),
);

/**
 * An instrument missing here, such as the banjo with id 388, gets the word "musicians" instead.
 */
const playersByAnswer: Record<number, string> = {
  358: 'pianists',
  361: 'violinists',
  364: 'singers',
  367: 'trumpeters',
  370: 'saxophonists',
  373: 'drummers',
  376: 'guitarists',
  379: 'violists',
  382: 'cellists',
  385: 'bass players',
  544: 'flautists',
  547: 'clarinettists',
  559: 'organists',
  562: 'accordionists',
};

/**
 * Pages of two quizzes. The page without a question must be last: to edit the answer to the second question, for
 * example, the app opens the second page.
 */
const pages = [
  instrumentPage,
  genrePage,
  levelPage,
  agePage,
  createEncouragementPage(
    88,
    'You’re in good company',
    'Thousands of {id37} have found their next piece here. Yours is waiting on the stand.',
    {
      id37: Object.fromEntries(
        instrumentPage.answers
          .flatMap(({ children = [] }) => children)
          .map(({ id }) => [id, playersByAnswer[id] ?? 'musicians']),
      ),
    },
  ),
];

/**
 * The first two quizzes share one array of pages, so changing it in place affects both. The last
 * one passes no placeholder texts, because its closing text has no placeholder.
 */
export const allSeedQuizzes: Quiz[] = [
  { id: 25, external_id: 2, pages },
  { id: 16, external_id: 3, pages },
  {
    id: 145,
    external_id: 4,
    pages: [
      createQuestionPage(
        100,
        'goal1',
        'What would you like to do next?',
        true,
        createAnswers(631, 'Learn a new piece, Play with others, Read better, Play by ear'),
      ),
      createEncouragementPage(103, 'Ten minutes a day', 'That’s all it takes. We’ll keep your page open.', {}),
    ],
  },
];

/** Anna's answers: piano and cello, classical and folk, intermediate, 30 to 44 years old. */
export const annasQuizAnswers = [358, 382, 397, 418, 523, 607];
