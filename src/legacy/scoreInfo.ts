/*
 * Stores the title of a score, two status flags and the progress of opening a score file. Setters
 * made by the reducer change the fields that stand alone, while progress and its text share an
 * action. Selectors read the slice through `getScoreInfoState`, which is also exported for fields
 * without a selector of their own.
 */
import type { RootState } from '@/store';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

const initialState = {
  isLoopWasTriedStatus: false,
  scoreTitle: null as string | null,
  /** Progress of opening a score file from the device, from 0 to 1. `processingText` names the current step. */
  processingProgress: 0,
  processingText: null as string | null,
  isMidiMp3Loading: false,
};

export const ScoreInfoReducer = createLegacyReducer('screen', initialState, {
  [ActionTypes.CHANGE_LOOP_WAS_TRIED_STATUS]: ['isLoopWasTriedStatus'],
  [ActionTypes.CHANGE_SCORE_TITLE]: ['scoreTitle'],
  [ActionTypes.CHANGE_PROCESSING_PROGRESS]: ['processingProgress', 'processingText'],
  [ActionTypes.CHANGE_MIDI_MP3_LOADING]: ['isMidiMp3Loading'],
});

export const changeLoopWasTriedStatusAction = ScoreInfoReducer.createSetter(ActionTypes.CHANGE_LOOP_WAS_TRIED_STATUS);
export const changeScoreTitleAction = ScoreInfoReducer.createSetter(ActionTypes.CHANGE_SCORE_TITLE);
/**
 * Both values travel in one action, so that subscribers don't see a new progress with the text of
 * the previous step. Pass null if there is no step to name.
 */
export const changeProccessingProgressAction = (processingProgress: number, processingText: string | null) =>
  ScoreInfoReducer.action(ActionTypes.CHANGE_PROCESSING_PROGRESS, { processingProgress, processingText });
export const changeMidiMp3Loading = ScoreInfoReducer.createSetter(ActionTypes.CHANGE_MIDI_MP3_LOADING);

export const getScoreInfoState = createSliceSelector('scoreInfo', initialState);
export const getProcessingProgress = (state: RootState) => getScoreInfoState(state).processingProgress;
export const getProcessingText = (state: RootState) => getScoreInfoState(state).processingText;
