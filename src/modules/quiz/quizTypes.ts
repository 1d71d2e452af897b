import { platform } from '@/core';

/** Ids of this app's quizzes in the service. */
export const QuizApiData = { android: 25, iOS: 16, tourUpdateQuiz: 145 } as const;
/** Keys under which the service stores the answers. */
export const QuizApi = { android: 2, iOS: 3 } as const;
export const QuizTypes = { Question: 'question', Social: 'social' } as const;

export const defaultQuizId: number = platform.isIos ? QuizApiData.iOS : QuizApiData.android;
export const defaultQuizAnswersKey: number = platform.isIos ? QuizApi.iOS : QuizApi.android;

/** Values by page key, which is "id" followed by the page's id. */
export type ByPage<Value> = Record<string, Value>;

export interface TQuizAnswer {
  id: number;
  title: string;
  /** Text that is stored and reported for the answer instead of its title. */
  value?: string;
  /** Answers of a section, as loaded from the service. */
  children?: TQuizAnswer[];
  /** Answers of a section, as stored in the app. */
  data?: TQuizAnswer[];
}

export interface TQuizPage {
  id: number;
  type: string;
  /** Name of the question in events. */
  external_id?: string;
  title: string;
  sub_title?: string;
  /** JSON of `TQuizPageSettings`. */
  settings: string;
  answers: TQuizAnswer[];
  content?: string;
  image_top?: string;
}

export interface TQuizPageSettings {
  multiple?: boolean;
  quizType?: string;
  /** Ids of the answers that skip the next page. */
  skipNextAnswersIds?: number[] | null;
  /** Whether this page enrolls the user in the quiz's experiment. */
  isInitTest?: boolean;
  title?: string;
  /** Texts for the placeholders of a social proof page, by page key and answer id. */
  answers?: ByPage<Record<string, string>> | null;
}

export interface TQuiz {
  id?: number;
  external_id?: number | string;
  ab_test?: { ab_test_id: number; variation: number } | null;
  pages?: TQuizPage[];
}

export interface TQuizSavedAnswer {
  quiz_page_id: number;
  values?: { answer_id: number; value: string }[];
}

/** Body of the request that saves the answers. */
export interface TQuizAnswersBody {
  quiz_id: number;
  /** JSON list of the pages, with the ids of the selected answers on each. */
  answers: string;
}
