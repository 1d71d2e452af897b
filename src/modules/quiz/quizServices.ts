import { getApi } from '@/api';
import { defaultAnswersKey, type TQuiz, type TQuizAnswersBody, type TQuizSavedAnswer } from './quizTypes';

export const quizDataService = (id: number) => getApi().get<TQuiz>({ url: '/quiz/quiz', params: { id }, needs: [] });

export const tourAnswersService = (key?: number | string) =>
  getApi().get<TQuizSavedAnswer[]>({
    url: '/quiz/question-answer',
    params: { key: key || defaultAnswersKey },
    needs: 'list',
  });

export const quizService = (body: TQuizAnswersBody) =>
  getApi().post({ url: '/quiz/question-answer', payload: { ...body }, needs: [] });
