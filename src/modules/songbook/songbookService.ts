import { changeSongbookSearchText, changeSongbookSorting } from '@/legacy/songBookScores';
import { createOfflineScoreModel, type VLOfflineScore } from '@/modules/score/offlineScore';
import { removeSavedPreview } from '@/modules/score/savedPreviews';
import { removeOfflineCopies } from '@/modules/score/scoreFiles';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import type { TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import { getStoreValue, store, readOfOthers } from '@/store';
import { isPurchased, songbookStoreChunk } from './songbookStoreChunk';

const saved = { read: songbookStoreChunk.props.getScores, write: songbookStoreChunk.actions.setScores };
const ordered = { read: songbookStoreChunk.props.getOrderScores, write: songbookStoreChunk.actions.setOrderScores };
type List = typeof saved;

const holds = (list: List, { id }: ScoreRecord) => getStoreValue(list.read).some((entry) => entry.id === id);

/** Whoever else uses this device may have saved the same score: its file serves both. */
export const isKeptByOthers = ({ id }: ScoreRecord) =>
  readOfOthers('songbook_modules').some((lists) =>
    Object.values(lists).some((list) => (list as VLOfflineScore[]).some((entry) => entry.id === id)),
  );

/** A file stays while somebody else has it. */
async function removeFiles(score: ScoreRecord) {
  if (!isKeptByOthers(score)) await Promise.all([removeOfflineCopies(score.id), removeSavedPreview(score.id)]);
}

/** Each write stores the whole list, so it starts from what is stored: by another tab, or before a sign-out. */
function change({ read, write }: List, edit: (scores: VLOfflineScore[]) => VLOfflineScore[]) {
  store.dispatch(songbookStoreChunk.reread());
  store.dispatch(write(edit(getStoreValue(read))));
}

/** An entry keeps its place when it is renewed. */
function put(list: List, score: ScoreRecord) {
  const entry = createOfflineScoreModel(score);
  change(list, (scores) =>
    scores.some(({ id }) => id === score.id)
      ? scores.map((old) => (old.id === score.id ? entry : old))
      : [...scores, entry],
  );
}

/** The lists of the songbook. Whoever saves or removes a score for the user goes through `songbookThunks`. */
export const songbookService = {
  isInSongBook: (score: ScoreRecord) => holds(saved, score),
  isInSongBookOrder: (score: ScoreRecord) => holds(ordered, score),
  addIntoSongBook: (score: ScoreRecord) => put(saved, score),
  addIntoToOrdersSongBook(score?: ScoreRecord) {
    if (score) put(ordered, score);
  },

  async removeFromSongBook(score: ScoreRecord, withFile = false) {
    if (withFile) await removeFiles(score);
    change(isPurchased(score) ? ordered : saved, (scores) => scores.filter(({ id }) => id !== score.id));
  },
  removeAllFiles: () => Promise.all([saved, ordered].flatMap(({ read }) => getStoreValue(read)).map(removeFiles)),

  sortSongBook: (sortKind: TSortKindEnum, sortType: TSortOrderEnum) =>
    void store.dispatch(changeSongbookSorting(sortKind, sortType)),
  searchText: (text: string) => void store.dispatch(changeSongbookSearchText(text)),
  cancelSearch: () => void store.dispatch(changeSongbookSearchText('')),
};
