import { changeScoreTitleAction } from '@/legacy/scoreInfo';
import { metaStatus, type RazonaMetaData, rzn } from '@/modules/score/rzn';
import { fromRazonaMetaData } from '@/modules/score/saved/offlineScore';
import { addIntoSongBook } from '@/modules/score/saved/songbookThunks';
import { isDeviceFile } from '@/modules/score/scoreRecord';
import { getCurrentScoreMetaOrDefault, normalizeVolume, scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { saveScoreMetaSettingsThunk } from '@/modules/score/scoreThunks';
import { getStoreValue, store, useActions } from '@/store';
import { reportScoreEvent } from '../reportScoreEvent';
import { useHandleOpenFailure } from './useHandleOpenFailure';

const { getCurrentScore } = scoreStoreChunk.props;

/**
 * Stores the title and settings that the engine has read from the file. For an offline score, also in the songbook.
 * Resets the playback position, which can be from an earlier visit.
 */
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
  store.dispatch(scoreStoreChunk.actions.setPlaybackPosition({ scoreId: score.id, playbackPosition: 0 }));
}

/** Restores volumes and key after the engine has reloaded. */
function restoreSettings() {
  const { parts, transposeDiff } = getStoreValue(getCurrentScoreMetaOrDefault);
  parts.forEach(({ id, volume }) => void rzn.sdk.setPartVolume(id, normalizeVolume(volume)));
  if (transposeDiff) void rzn.sdk.setTranspose(transposeDiff);
}

type LoadResult = { status: number; meta?: RazonaMetaData };

/** Returns a handler for the engine's load results. `isReload` is true if the screen has already shown the score. */
export function useHandleLoadResult(uri: string, isReload: boolean) {
  const handleOpenFailure = useHandleOpenFailure(uri);
  const { setIsSuccessLoading } = useActions(scoreStoreChunk.actions);

  return ({ status, meta = {} }: LoadResult) => {
    if (status === metaStatus.error) return void handleOpenFailure();
    // Keep the misspelled title with its two spaces: the event has always had it.
    reportScoreEvent(`Dev: RZN  loaded witn status: ${status}`);
    if (isReload) restoreSettings();
    else saveMetaData(meta);
    // Set this last, because everything that waits for the score starts then.
    setIsSuccessLoading(true);
  };
}
