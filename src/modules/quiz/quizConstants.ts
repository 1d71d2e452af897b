/** The built-in quiz, which is used until the service's quiz has loaded. */

import { getAvailableLocale, translate, type TranslationKey } from '@/locale';
import { type TQuizAnswer, type TQuizPage, QuizTypes } from './quizTypes';

/**
 * Gives a text that doesn't depend on the app's language, for the stored values and for checking
 * whether the app is translated.
 */
const translateToEnglish = (key: TranslationKey) => translate(key, { locale: 'en' });

/**
 * The value defaults to the English text, so an answer has the same value in every language. Pass
 * a third argument where the two must differ: answer 397 is shown as 'Traditional Classical' in
 * English but has the value 'Classical'.
 */
const createAnswer = (id: number, key: TranslationKey, value = translateToEnglish(key)): TQuizAnswer => ({
  id,
  title: translate(key),
  value,
});

/** Creates a group of answers. Its id is its position on the page. */
const createSection = (id: number, title: string, data: TQuizAnswer[]): TQuizAnswer => ({ id, title, data });

function createPage(id: number, titleKey: TranslationKey, settings: object, answers: TQuizAnswer[]): TQuizPage {
  // Removes the `[c]` and `[/c]` marks, so '[c]Hi[/c]' becomes 'Hi'. `replaceAll` throws a
  // TypeError for a regular expression without the `g` flag.
  const title = translate(titleKey).replaceAll(/\[\/?c\]/g, '');
  return { id, type: QuizTypes.Question, title, settings: JSON.stringify(settings), answers };
}

/**
 * Built once, when the module loads, so the titles keep the language of that moment. This is the
 * only built-in page with sections. Their ids 0 to 5 share `titleById` with page and answer ids,
 * so sections on a second page would overwrite these titles.
 */
const instrumentList = createPage(37, 'titleListWhatInstruments', { multiple: true, quizType: 'instrument' }, [
  createSection(0, 'Popular', [
    createAnswer(358, 'marketing.questions.instrument.list.piano'),
    createAnswer(361, 'instrument.violin'),
    createAnswer(364, 'vocals'),
    createAnswer(367, 'marketing.questions.instrument.list.trumpet'),
    createAnswer(370, 'marketing.questions.instrument.list.saxophone'),
    createAnswer(373, 'marketing.questions.instrument.list.percussion'),
  ]),
  createSection(1, translate('string_instruments'), [
    createAnswer(376, 'marketing.questions.instrument.list.guitar'),
    createAnswer(379, 'instrument.viola'),
    createAnswer(382, 'instrument.cello'),
    createAnswer(385, 'instrument.contrabass'),
    createAnswer(388, 'banjo'),
    createAnswer(391, 'ukulele'),
    createAnswer(394, 'other_strings'),
  ]),
  createSection(2, translate('brass_instruments'), [
    createAnswer(532, 'instrument.trombone'),
    createAnswer(535, 'instrument.french_horn'),
    createAnswer(538, 'instrument.tuba'),
    createAnswer(541, 'other_brass'),
  ]),
  createSection(3, translate('marketing.questions.instrument.list.woodwinds'), [
    createAnswer(544, 'instrument.flute'),
    createAnswer(547, 'instrument.clarinet'),
    createAnswer(550, 'instrument.oboe'),
    createAnswer(553, 'instrument.bassoon'),
    createAnswer(556, 'other_woodwinds'),
  ]),
  createSection(4, translate('free_reed_instruments'), [
    createAnswer(559, 'instrument.organ'),
    createAnswer(562, 'instrument.accordion'),
    createAnswer(565, 'other_free_reed_instruments'),
  ]),
  createSection(5, 'Other', [createAnswer(568, 'other_instruments')]),
]);

/** Whether the app's language has good translations of the rarer genres. */
const isGenreTranslated = ['de', 'ja', 'it', 'nl', 'pl'].includes(getAvailableLocale());

/**
 * The value is English in any case. In a language outside the list above, the title is too, so
 * title and value are then equal.
 */
function createRareGenre(id: number, key: TranslationKey): TQuizAnswer {
  return { id, title: isGenreTranslated ? translate(key) : translateToEnglish(key), value: translateToEnglish(key) };
}

/**
 * The choice of helper decides which titles stay English. In a language without good genre
 * translations, 406 is still translated but 409 is not. Answers with an explicit value, such as
 * 'Pop: pop rock' for 457, keep it whatever their title says.
 */
const genreList = createPage(40, 'titleListWhatGenres', { multiple: true, quizType: 'genre' }, [
  createAnswer(
    397,
    'marketing.questions.genre.list.classical_classical',
    translateToEnglish('marketing.questions.genre.list.classical'),
  ),
  createAnswer(400, 'marketing.questions.genre.list.pop'),
  createAnswer(403, 'marketing.questions.genre.list.soundtrack'),
  createAnswer(406, 'marketing.questions.genre.list.rock'),
  createRareGenre(409, 'marketing.questions.genre.list.jazz'),
  createRareGenre(412, 'marketing.questions.genre.list.religious_music'),
  createRareGenre(415, 'marketing.questions.genre.list.blues'),
  createRareGenre(418, 'marketing.questions.genre.list.folk'),
  createRareGenre(421, 'marketing.questions.genre.list.hip_hop'),
  createRareGenre(424, 'marketing.questions.genre.list.electronic'),
  createRareGenre(427, 'marketing.questions.genre.list.country'),
  createRareGenre(430, 'marketing.questions.genre.list.new_age'),
  createRareGenre(433, 'marketing.questions.genre.list.metal'),
  createRareGenre(436, 'marketing.questions.genre.list.reggae_and_ska'),
  createRareGenre(439, 'marketing.questions.genre.list.rnb_funk_and_soul'),
  createRareGenre(442, 'marketing.questions.genre.list.disco'),
  createRareGenre(445, 'marketing.questions.genre.list.darkwave'),
  createRareGenre(448, 'marketing.questions.genre.list.world_music'),
  createRareGenre(451, 'marketing.questions.genre.list.experimental'),
  createRareGenre(454, 'marketing.questions.genre.list.comedy'),
  createAnswer(457, 'marketing.questions.genre.list.pop_rock', 'Pop: pop rock'),
  createAnswer(460, 'marketing.questions.genre.list.soundtrack_christmas', 'Soundtrack: christmas music'),
  createAnswer(463, 'marketing.questions.genre.list.soundtrack_game', 'Soundtrack: video game music'),
  createAnswer(466, 'marketing.questions.genre.list.soundtrack_singer', 'Soundtrack: singer-songwriter'),
  createAnswer(469, 'marketing.questions.genre.list.classical_modern', 'Classical: modern classical'),
  createAnswer(472, 'marketing.questions.genre.list.classical_cinematic', 'Classical: Cinematic classical'),
  createAnswer(475, 'marketing.questions.genre.list.pop_soul', 'Pop: pop soul'),
  createAnswer(478, 'marketing.questions.genre.list.rock_alternative', 'Rock: alternative rock'),
  createAnswer(481, 'marketing.questions.genre.list.pop_indi', 'Pop: indie pop'),
  createAnswer(484, 'marketing.questions.genre.list.classical_neoclassical', 'Classical: Neoclassical new age'),
  createAnswer(487, 'marketing.questions.genre.list.rock_piano', 'Rock: piano rock'),
  createAnswer(490, 'marketing.questions.genre.list.pop_folk', 'Pop: folk pop'),
  createAnswer(493, 'marketing.questions.genre.list.pop_dance', 'Pop: dance-pop'),
  createAnswer(496, 'marketing.questions.genre.list.pop_traditional', 'Pop: traditional pop'),
  { id: 499, title: 'Vocal jazz', value: 'Vocal jazz' },
  createAnswer(502, 'marketing.questions.genre.list.pop_electro', 'Pop: electropop'),
  createAnswer(505, 'marketing.questions.genre.list.pop_chamber', 'Pop: chamber pop'),
  createAnswer(508, 'marketing.questions.genre.list.pop_art', 'Pop: art pop'),
  createAnswer(511, 'marketing.questions.genre.list.rock_hard', 'Rock: hard rock'),
  createRareGenre(514, 'marketing.questions.genre.list.other'),
]);

/**
 * The ids must match those of the service's quiz, because `translatePage` finds titles by id: in
 * Spanish, 517 turns the service's 'Beginner' into 'Principiante'.
 */
const levelsList = createPage(43, 'titleListLevel', { multiple: false, quizType: 'level' }, [
  createAnswer(517, 'marketing.questions.level.list.beginner'),
  createAnswer(520, 'marketing.questions.level.list.can_read_notation'),
  createAnswer(523, 'marketing.questions.level.list.intermediate'),
  createAnswer(526, 'marketing.questions.level.list.professional'),
  createAnswer(529, 'marketing.questions.level.list.virtuoso'),
]);

/**
 * Covers pages, sections and answers alike, so that one recursive function can walk through all
 * three levels.
 */
type Item = Pick<TQuizPage, 'id' | 'title'> & { answers?: TQuizAnswer[]; data?: TQuizAnswer[] };
/**
 * Returns the item followed by everything below it. A page continues with `answers` and a section
 * with `data`. A plain answer has neither, which ends the recursion. The instrument page gives 1
 * page + 6 sections + 26 answers = 33 items.
 */
const flatten = (item: Item): Item[] => [item, ...(item.answers ?? item.data ?? []).flatMap(flatten)];

/** Titles of all pages, sections and answers by id. The service's quiz has the same ids. */
const titleById = new Map([instrumentList, genreList, levelsList].flatMap(flatten).map(({ id, title }) => [id, title]));
/**
 * One title stands for the whole app here. In English both texts are equal, so `translatePage`
 * returns every page unchanged.
 */
const isAppTranslated = translate('titleListLevel') !== translateToEnglish('titleListLevel');

/**
 * An answer counts as English if its title equals its value, since values are English. A section
 * also needs this for all answers inside it, so one translated answer makes the whole section
 * count as translated.
 */
const isEnglish = ({ title, value, data = [] }: TQuizAnswer): boolean => title === value && data.every(isEnglish);

/**
 * Changes only titles, here and in nested answers. The value stays English, and an id that the
 * built-in quiz doesn't have keeps the service's title.
 */
const translateAnswer = (answer: TQuizAnswer): TQuizAnswer => ({
  ...answer,
  title: titleById.get(answer.id) ?? answer.title,
  data: answer.data?.map(translateAnswer),
});

/** Shows the built-in texts on a page of the service's quiz that the service only has in English. */
export function translatePage(page: TQuizPage): TQuizPage {
  // One translated answer is enough to keep the whole page as it is, so a page never mixes both
  // sources. A page without answers passes the check, and its title is replaced if its id is
  // known.
  if (!isAppTranslated || !page.answers.every(isEnglish)) return page;
  // Builds a new page and leaves the one passed in unchanged.
  return { ...page, title: titleById.get(page.id) ?? page.title, answers: page.answers.map(translateAnswer) };
}

/**
 * The keys are 'id' plus the page id, the same form that the store uses for its answers by page.
 * They and `mapStepIds` repeat the ids given to `createPage` above, so a changed page id must be
 * changed here too. Step 1, for example, is page 40 with the key 'id40'.
 */
export const quizConstants = {
  instrumentList,
  genreList,
  levelsList,
  tourQuizFirstScreen: 'id37',
  tourQuizSecondScreen: 'id40',
  tourQuizThirdScreen: 'id43',
  levelQuestionIndex: 'id43',
  /** Maps the page keys of earlier versions, which were numbers, to the current keys. */
  oldIdsAnswersMap: { 0: 'id37', 1: 'id40', 2: 'id43', 3: 'id85', 4: 'id100', 5: 'id103' } as Record<string, string>,
  /** Page ids by position, for pages that haven't loaded. */
  mapStepIds: { 0: 37, 1: 40, 2: 43 } as Record<number, number>,
};
