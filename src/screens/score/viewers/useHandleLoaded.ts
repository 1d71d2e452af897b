import { type RefObject, useRef } from 'react';
import { changeScoreTitleAction } from '@/legacy/scoreInfo';
import { fromRazonaMetaData } from '@/modules/score/offlineScore';
import { metaStatus, type RazonaMetaData, rzn } from '@/modules/score/rzn';
import { isDeviceFile } from '@/modules/score/scoreRecord';
import {
  getCurrentScoreMetaOrDefault,
  getPlaybackPosition,
  scoreStoreChunk,
  toFraction,
} from '@/modules/score/scoreStoreChunk';
import { saveScoreMetaSettingsThunk } from '@/modules/score/scoreThunks';
import { addIntoSongBook } from '@/modules/songbook/songbookThunks';
import { type Thunk, useActions } from '@/store';
import { reportScoreEvent } from '../reportScoreEvent';
import { useHandleOpenFailure } from './useHandleOpenFailure';

const { getCurrentScore } = scoreStoreChunk.props;

/** Takes over what the engine has read in the score's file. */
const takeMetaData =
  (meta: RazonaMetaData): Thunk =>
  (dispatch, getState) => {
    const score = getCurrentScore(getState());
    if (!score) return;
    dispatch(changeScoreTitleAction(meta.title || meta.subtitle || score.title || ''));
    const title = meta.title || score.title;
    const entry = fromRazonaMetaData(score.id, { ...meta, title, previewImageUrl: score.previewImageUrl });
    if (score.isOffline) {
      const { isPurchased } = score;
      void dispatch(addIntoSongBook({ ...entry, isPurchased, isDeviceFile: isDeviceFile(score) }, true));
    }
    // Of a file of the device, or of a linked score without a network, only the engine knows the title.
    if (!score.title || isDeviceFile(score))
      dispatch(scoreStoreChunk.actions.setCurrentScore({ ...score, title: entry.title, subtitle: entry.subtitle }));
    dispatch(saveScoreMetaSettingsThunk(meta));
  };

/**
 * The engine begins each load at the start and in the written key: the reader goes on where they were. Ends when their page
 * is in view.
 */
const resume =
  (page: number): Thunk<Promise<unknown>> =>
  (_dispatch, getState) => {
    const state = getState();
    const { parts, transposeDiff } = getCurrentScoreMetaOrDefault(state);
    parts.forEach(({ id, volume }) => void rzn.sdk.setPartVolume(id, toFraction(volume)));
    if (transposeDiff) void rzn.sdk.setTranspose(transposeDiff);
    const position = getPlaybackPosition(getCurrentScore(state)?.id)(state);
    // It brings its line to the top, and there the title would be out of sight.
    if (position) void rzn.sdk.setCurrentSecond(position);
    // All at once: later another score may have the engine.
    return Promise.all(Array.from({ length: page - 1 }, () => rzn.sdk.setNextPage()));
  };

type Outcome = { status: number; meta?: RazonaMetaData };

/** For what the engine tells of a load and of its pages. */
export function useHandleLoaded(uri: string, lastPageRef: RefObject<number>) {
  const showFailure = useHandleOpenFailure(uri);
  const { takeMeta, resumeAt, setIsSuccessLoading } = useActions({
    takeMeta: takeMetaData,
    resumeAt: resume,
    setIsSuccessLoading: scoreStoreChunk.actions.setIsSuccessLoading,
  });

  /** The pages on the way back aren't the reader's, who may open another screen before their own is there. */
  const isReturning = useRef(false);

  /** All that waits for the score begins with the last step. */
  function handleLoaded({ status, meta = {} }: Outcome) {
    if (status === metaStatus.error) return void showFailure();
    // The title has always had two blanks.
    reportScoreEvent(`Dev: RZN  loaded witn status: ${status}`);
    if (lastPageRef.current) {
      isReturning.current = true;
      void resumeAt(lastPageRef.current).then(() => (isReturning.current = false));
    } else takeMeta(meta);
    setIsSuccessLoading(true);
  }

  function keepPage(page: number) {
    if (!isReturning.current) lastPageRef.current = page;
  }
  return { handleLoaded, keepPage };
}
