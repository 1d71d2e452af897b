/*
 * Keeps a list of comments together with the score id and page info that belong to it, replaced as
 * a unit by one action.
 */
import { type CommentList, defaultComments } from '@/records/commentList';
import { emptyPagedList, type PageInfo } from '@/records/pagedList';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

/** Comments of the score whose comments screen is in front. */
const initialState = { comments: defaultComments, scoreId: null as number | null, info: emptyPagedList.info };
export type CommentsState = typeof initialState;

export const CommentReducer = createLegacyReducer('screen', initialState, {
  [ActionTypes.LOAD_COMMENTS]: ['comments', 'scoreId', 'info'],
});

/**
 * Omitted arguments reset the id to null and the page info to the empty one, so nothing of an
 * earlier load stays.
 */
export const loadCommentsAction = (
  comments: CommentList,
  scoreId: number | null = null,
  info: PageInfo = emptyPagedList.info,
) => CommentReducer.action(ActionTypes.LOAD_COMMENTS, { comments, scoreId, info });

export const getCommentsState = createSliceSelector('commentsState', initialState);
