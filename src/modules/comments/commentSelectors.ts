import { getCommentsState } from '@/legacy/commentsState';
import type { RootState } from '@/store';

export const getComments = (state: RootState) => getCommentsState(state).comments;
export const getCommentsScoreId = (state: RootState) => getCommentsState(state).scoreId;
export const getCommentById = (id: number) => (state: RootState) => getComments(state).byIds[id];
