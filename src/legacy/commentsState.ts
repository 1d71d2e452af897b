import { type CommentList, defaultComments, mergeComments } from '@/records/commentList';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

/** The comments of the one score whose comments are open. */
const initialState = { comments: defaultComments, scoreId: null as number | null };

export const CommentReducer = createLegacyReducer('screen', initialState, {
  [ActionTypes.LOAD_COMMENTS]: ['comments', 'scoreId'],
  [ActionTypes.LOAD_MORE_COMMENTS]: (state, { comments }: { comments: CommentList }) => ({
    comments: mergeComments(state.comments, comments),
  }),
});

export const loadCommentsAction = (comments: CommentList, scoreId: number | null = null) => ({
  type: ActionTypes.LOAD_COMMENTS,
  comments,
  scoreId,
});
export const loadMoreCommentsAction = (comments: CommentList) => ({ type: ActionTypes.LOAD_MORE_COMMENTS, comments });

export const getCommentsState = createSliceSelector('commentsState', initialState);
