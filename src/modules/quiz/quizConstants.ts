/** The built-in quiz, which is used until the service's quiz has loaded. */

import { getAvailableLocale, translate, type TranslationKey } from '@/locale';
import { type TQuizAnswer, type TQuizPage, QuizTypes } from './quizTypes';

const english = (key: TranslationKey) => translate(key, { locale: 'en' });

const choice = (id: number, key: TranslationKey, value = english(key)): TQuizAnswer => ({
  id,
  title: translate(key),
  value,
});

/** Creates a group of answers. Its id is its position on the page. */
const section = (id: number, title: string, data: TQuizAnswer[]): TQuizAnswer => ({ id, title, data });

function createPage(id: number, titleKey: TranslationKey, settings: object, answers: TQuizAnswer[]): TQuizPage {
  const title = translate(titleKey).replaceAll(/\[\/?c\]/g, '');
  return { id, type: QuizTypes.Question, title, settings: JSON.stringify(settings), answers };
}

const instrumentList = createPage(37, 'titleListWhatInstruments', { multiple: true, quizType: 'instrument' }, [
  section(0, 'Popular', [
    choice(358, 'marketing.questions.instrument.list.piano'),
    choice(361, 'instrument.violin'),
    choice(364, 'vocals'),
    choice(367, 'marketing.questions.instrument.list.trumpet'),
    choice(370, 'marketing.questions.instrument.list.saxophone'),
    choice(373, 'marketing.questions.instrument.list.percussion'),
  ]),
  section(1, translate('string_instruments'), [
    choice(376, 'marketing.questions.instrument.list.guitar'),
    choice(379, 'instrument.viola'),
    choice(382, 'instrument.cello'),
    choice(385, 'instrument.contrabass'),
    choice(388, 'banjo'),
    choice(391, 'ukulele'),
    choice(394, 'other_strings'),
  ]),
  section(2, translate('brass_instruments'), [
    choice(532, 'instrument.trombone'),
    choice(535, 'instrument.french_horn'),
    choice(538, 'instrument.tuba'),
    choice(541, 'other_brass'),
  ]),
  section(3, translate('marketing.questions.instrument.list.woodwinds'), [
    choice(544, 'instrument.flute'),
    choice(547, 'instrument.clarinet'),
    choice(550, 'instrument.oboe'),
    choice(553, 'instrument.bassoon'),
    choice(556, 'other_woodwinds'),
  ]),
  section(4, translate('free_reed_instruments'), [
    choice(559, 'instrument.organ'),
    choice(562, 'instrument.accordion'),
    choice(565, 'other_free_reed_instruments'),
  ]),
  section(5, 'Other', [choice(568, 'other_instruments')]),
]);

/** Whether the app's language has good translations of the rarer genres. */
const isGenreTranslated = ['de', 'ja', 'it', 'nl', 'pl'].includes(getAvailableLocale());

function rareGenre(id: number, key: TranslationKey): TQuizAnswer {
  return { id, title: isGenreTranslated ? translate(key) : english(key), value: english(key) };
}

const genreList = createPage(40, 'titleListWhatGenres', { multiple: true, quizType: 'genre' }, [
  choice(
    397,
    'marketing.questions.genre.list.classical_classical',
    english('marketing.questions.genre.list.classical'),
  ),
  choice(400, 'marketing.questions.genre.list.pop'),
  choice(403, 'marketing.questions.genre.list.soundtrack'),
  choice(406, 'marketing.questions.genre.list.rock'),
  rareGenre(409, 'marketing.questions.genre.list.jazz'),
  rareGenre(412, 'marketing.questions.genre.list.religious_music'),
  rareGenre(415, 'marketing.questions.genre.list.blues'),
  rareGenre(418, 'marketing.questions.genre.list.folk'),
  rareGenre(421, 'marketing.questions.genre.list.hip_hop'),
  rareGenre(424, 'marketing.questions.genre.list.electronic'),
  rareGenre(427, 'marketing.questions.genre.list.country'),
  rareGenre(430, 'marketing.questions.genre.list.new_age'),
  rareGenre(433, 'marketing.questions.genre.list.metal'),
  rareGenre(436, 'marketing.questions.genre.list.reggae_and_ska'),
  rareGenre(439, 'marketing.questions.genre.list.rnb_funk_and_soul'),
  rareGenre(442, 'marketing.questions.genre.list.disco'),
  rareGenre(445, 'marketing.questions.genre.list.darkwave'),
  rareGenre(448, 'marketing.questions.genre.list.world_music'),
  rareGenre(451, 'marketing.questions.genre.list.experimental'),
  rareGenre(454, 'marketing.questions.genre.list.comedy'),
  choice(457, 'marketing.questions.genre.list.pop_rock', 'Pop: pop rock'),
  choice(460, 'marketing.questions.genre.list.soundtrack_christmas', 'Soundtrack: christmas music'),
  choice(463, 'marketing.questions.genre.list.soundtrack_game', 'Soundtrack: video game music'),
  choice(466, 'marketing.questions.genre.list.soundtrack_singer', 'Soundtrack: singer-songwriter'),
  choice(469, 'marketing.questions.genre.list.classical_modern', 'Classical: modern classical'),
  choice(472, 'marketing.questions.genre.list.classical_cinematic', 'Classical: Cinematic classical'),
  choice(475, 'marketing.questions.genre.list.pop_soul', 'Pop: pop soul'),
  choice(478, 'marketing.questions.genre.list.rock_alternative', 'Rock: alternative rock'),
  choice(481, 'marketing.questions.genre.list.pop_indi', 'Pop: indie pop'),
  choice(484, 'marketing.questions.genre.list.classical_neoclassical', 'Classical: Neoclassical new age'),
  choice(487, 'marketing.questions.genre.list.rock_piano', 'Rock: piano rock'),
  choice(490, 'marketing.questions.genre.list.pop_folk', 'Pop: folk pop'),
  choice(493, 'marketing.questions.genre.list.pop_dance', 'Pop: dance-pop'),
  choice(496, 'marketing.questions.genre.list.pop_traditional', 'Pop: traditional pop'),
  { id: 499, title: 'Vocal jazz', value: 'Vocal jazz' },
  choice(502, 'marketing.questions.genre.list.pop_electro', 'Pop: electropop'),
  choice(505, 'marketing.questions.genre.list.pop_chamber', 'Pop: chamber pop'),
  choice(508, 'marketing.questions.genre.list.pop_art', 'Pop: art pop'),
  choice(511, 'marketing.questions.genre.list.rock_hard', 'Rock: hard rock'),
  rareGenre(514, 'marketing.questions.genre.list.other'),
]);

const levelsList = createPage(43, 'titleListLevel', { multiple: false, quizType: 'level' }, [
  choice(517, 'marketing.questions.level.list.beginner'),
  choice(520, 'marketing.questions.level.list.can_read_notation'),
  choice(523, 'marketing.questions.level.list.intermediate'),
  choice(526, 'marketing.questions.level.list.professional'),
  choice(529, 'marketing.questions.level.list.virtuoso'),
]);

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
