import { apiEndpoints, getApi } from '@/api';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { getStoreValue } from '@/store';
import { defaultQuizAnswersKey, type TQuiz, type TQuizAnswersBody, type TQuizSavedAnswer } from './quizTypes';

export const quizDataService = (id: number) =>
  getApi().get<TQuiz>({ url: apiEndpoints.quizEndpoint, params: { id }, needs: [] });

export const tourAnswersService = (key?: number | string) =>
  getApi().get<TQuizSavedAnswer[]>({
    url: apiEndpoints.quizAnswersEndpoint,
    params: { key: key || defaultQuizAnswersKey },
    needs: 'list',
  });

/** Saves answers. Those of a guest aren't sent again after a sign-in, because they would reach an account. */
export const quizService = (body: TQuizAnswersBody) =>
  getApi().post({
    url: apiEndpoints.quizAnswersEndpoint,
    payload: { ...body },
    needs: [],
    owner: getStoreValue(getIsAuthorized) ? undefined : 'guest',
  });
