import { platform } from '@/core';

/** Ids of the quizzes that the service holds for this app. */
export const QuizApiData = { android: 25, iOS: 16, tourUpdateQuiz: 145 } as const;
/** Ids under which it keeps the answers. */
export const QuizApi = { android: 2, iOS: 3 } as const;
export const QuizTypes = { Question: 'question', Social: 'social' } as const;

export const defaultQuizId: number = platform.isIos ? QuizApiData.iOS : QuizApiData.android;
export const defaultAnswersKey: number = platform.isIos ? QuizApi.iOS : QuizApi.android;

/** Values by page key: "id" and the page's id. */
export type ByPage<Value> = Record<string, Value>;

export interface TQuizAnswer {
  id: number;
  title: string;
  /** What is recorded for the answer in place of its title. */
  value?: string;
  /** The choices of a section. */
  children?: TQuizAnswer[];
  /** The same, always there once the page stands in the store. */
  data?: TQuizAnswer[];
}

export interface TQuizPage {
  id: number;
  type: string;
  /** The question's name in analytics. */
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
  /** Any of these answers passes the next page over. */
  skipNextAnswersIds?: number[] | null;
  /** The page enrols the user in the quiz's experiment. */
  isInitTest?: boolean;
  title?: string;
  /** What fills the placeholders of a social-proof page: texts by page key and answer id. */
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

/** The answers as the service takes them. */
export interface TQuizAnswersBody {
  quiz_id: number;
  /** JSON: a list with the chosen ids of each page. */
  answers: string;
}
