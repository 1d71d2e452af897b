import { type RefObject, useRef } from 'react';
import { changeScoreTitleAction } from '@/legacy/scoreInfo';
import { metaStatus, type RazonaMetaData, rzn } from '@/modules/score/rzn';
import { fromRazonaMetaData } from '@/modules/score/saved/offlineScore';
import { addIntoSongBook } from '@/modules/score/saved/songbookThunks';
import { isDeviceFile } from '@/modules/score/scoreRecord';
import {
  getCurrentScoreMetaOrDefault,
  getPlaybackPosition,
  scoreStoreChunk,
  normalizeVolume,
} from '@/modules/score/scoreStoreChunk';
import { saveScoreMetaSettingsThunk } from '@/modules/score/scoreThunks';
import { getStoreValue, store, useActions } from '@/store';
import { reportScoreEvent } from '../reportScoreEvent';
import { useHandleOpenFailure } from './useHandleOpenFailure';

const { getCurrentScore } = scoreStoreChunk.props;

/** Stores the title and settings that the engine has read from the file. For an offline score, also in the songbook. */
function saveMetaData(meta: RazonaMetaData) {
  const score = getStoreValue(getCurrentScore);
  if (!score) return;
  store.dispatch(changeScoreTitleAction(meta.title || meta.subtitle || score.title || ''));
  const title = meta.title || score.title;
  const entry = fromRazonaMetaData(score.id, { ...meta, title, previewImageUrl: score.previewImageUrl });
  if (score.isOffline) {
    const { isPurchased } = score;
    void store.dispatch(addIntoSongBook({ ...entry, isPurchased, isDeviceFile: isDeviceFile(score) }, true));
  }
  // Only the engine knows the title of a device file, or of a score that a link has opened offline.
  if (!score.title || isDeviceFile(score))
    store.dispatch(scoreStoreChunk.actions.setCurrentScore({ ...score, title: entry.title, subtitle: entry.subtitle }));
  store.dispatch(saveScoreMetaSettingsThunk(meta));
}

/** Restores volumes, key, playback position and page after the engine has reloaded. Resolves on reaching the page. */
function restoreState(page: number) {
  const state = store.getState();
  const { parts, transposeDiff } = getCurrentScoreMetaOrDefault(state);
  parts.forEach(({ id, volume }) => void rzn.sdk.setPartVolume(id, normalizeVolume(volume)));
  if (transposeDiff) void rzn.sdk.setTranspose(transposeDiff);
  const position = getPlaybackPosition(getCurrentScore(state)?.id)(state);
  // Skip position 0: the engine would scroll the first line to the top, and the title out of sight.
  if (position) void rzn.sdk.setCurrentSecond(position);
  // Request all page turns at once, because another score may take over the engine later.
  return Promise.all(Array.from({ length: page - 1 }, () => rzn.sdk.setNextPage()));
}

type LoadResult = { status: number; meta?: RazonaMetaData };

/** Returns handlers for the engine's load results and page changes. */
export function useLoadHandlers(uri: string, currentPageRef: RefObject<number>) {
  const handleOpenFailure = useHandleOpenFailure(uri);
  const { setCurrentPage, setIsSuccessLoading } = useActions(scoreStoreChunk.actions);

  /** Whether the engine is still turning to the restored page. Ignore the pages on the way. */
  const isRestoringPage = useRef(false);

  /** Sets `isSuccessLoading` last, because everything that waits for the score starts then. */
  function handleLoadResult({ status, meta = {} }: LoadResult) {
    if (status === metaStatus.error) return void handleOpenFailure();
    // Keep the misspelled title with its two spaces: the event has always had it.
    reportScoreEvent(`Dev: RZN  loaded witn status: ${status}`);
    if (currentPageRef.current) {
      isRestoringPage.current = true;
      void restoreState(currentPageRef.current).then(() => (isRestoringPage.current = false));
    } else saveMetaData(meta);
    setCurrentPage(currentPageRef.current || 1);
    setIsSuccessLoading(true);
  }

  function handlePageChange(page: number) {
    if (isRestoringPage.current) return;
    currentPageRef.current = page;
    setCurrentPage(page);
  }
  return { handleLoadResult, handlePageChange };
}
