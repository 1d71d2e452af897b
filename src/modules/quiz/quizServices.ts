/*
 * Wraps the quiz's API requests: one loads the quiz by id, and the other two read and post the
 * user's answers at a shared endpoint.
 */
import { apiEndpoints, getApi } from '@/api';
import { defaultQuizAnswersKey, type TQuiz, type TQuizAnswersBody, type TQuizSavedAnswer } from './quizTypes';

export const quizDataService = (id: number) =>
  getApi().get<TQuiz>({ url: apiEndpoints.quizEndpoint, params: { id }, needs: [] });

/**
 * Uses `||`, so a key of 0 or an empty one also falls back to the default key.
 */
export const tourAnswersService = (key?: number | string) =>
  getApi().get<TQuizSavedAnswer[]>({
    url: apiEndpoints.quizAnswersEndpoint,
    params: { key: key || defaultQuizAnswersKey },
    needs: 'list',
  });

export const quizService = (body: TQuizAnswersBody) =>
  getApi().post({ url: apiEndpoints.quizAnswersEndpoint, payload: { ...body }, needs: [] });
