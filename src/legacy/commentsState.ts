import { type CommentList, defaultComments, mergeComments } from '@/records/commentList';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

/** The comments of the one score whose comments are in front. */
const initialState = { comments: defaultComments, scoreId: null as number | null, loadedPages: 0 };
export type CommentsState = typeof initialState;

export const CommentReducer = createLegacyReducer('screen', initialState, {
  [ActionTypes.LOAD_COMMENTS]: ['comments', 'scoreId', 'loadedPages'],
  [ActionTypes.LOAD_MORE_COMMENTS]: (state, { comments }: { comments: CommentList }) => ({
    comments: mergeComments(state.comments, comments),
    loadedPages: state.loadedPages + 1,
  }),
});

export const loadCommentsAction = (comments: CommentList, scoreId: number | null = null, loadedPages = 0) =>
  CommentReducer.action(ActionTypes.LOAD_COMMENTS, { comments, scoreId, loadedPages });
export const loadMoreCommentsAction = (comments: CommentList) =>
  CommentReducer.action(ActionTypes.LOAD_MORE_COMMENTS, { comments });

export const getCommentsState = createSliceSelector('commentsState', initialState);
