import { changeSongbookSearchText, changeSongbookSorting } from '@/legacy/songBookScores';
import { createOfflineScoreModel, type VLOfflineScore } from '@/modules/score/offlineScore';
import { removeSavedPreview } from '@/modules/score/savedPreviews';
import { removeOfflineCopies } from '@/modules/score/scoreFiles';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import type { TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import { getStorageError, getStoreValue, readValuesOfOtherUsers, store } from '@/store';
import { isPurchased, emptySongbookLists, songbookStoreChunk } from './songbookStoreChunk';

const { props, actions } = songbookStoreChunk;
const saved = { read: props.getScores, write: actions.setScores };
const ordered = { read: props.getOrderScores, write: actions.setOrderScores };
const arriving = { read: props.getArrivingScores, write: actions.setArrivingScores };
type List = typeof saved;

const holds = (list: List, { id }: ScoreRecord) => getStoreValue(list.read).some((entry) => entry.id === id);

const readListsOfOthers = () => readValuesOfOtherUsers(songbookStoreChunk.getStorageKey(), emptySongbookLists);

/** Whoever else uses this device may have saved the same score: its file serves both. */
const isKeptByOthers = ({ id }: ScoreRecord) =>
  readListsOfOthers().some((lists) =>
    Object.values(lists)
      .flat()
      .some((entry) => entry.id === id),
  );

/** A file stays while somebody else has it. */
async function removeFiles(score: ScoreRecord) {
  if (!isKeptByOthers(score)) await Promise.all([removeOfflineCopies(score.id), removeSavedPreview(score.id)]);
}

/** Each write stores the whole list, so it starts from what is stored: by another tab, or before a sign-out. */
function change({ read, write }: List, edit: (scores: VLOfflineScore[]) => VLOfflineScore[]) {
  store.dispatch(songbookStoreChunk.reloadStoredValues());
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

const remove = (list: List, { id }: ScoreRecord) => change(list, (scores) => scores.filter((entry) => entry.id !== id));

/** What has an entry is no longer on its way. */
function keep(list: List, score: ScoreRecord) {
  put(list, score);
  if (holds(arriving, score)) remove(arriving, score);
}

/** The lists of the songbook. Whoever saves or removes a score for the user goes through `songbookThunks`. */
export const songbookService = {
  isInSongBook: (score: ScoreRecord) => holds(saved, score),
  isInSongBookOrder: (score: ScoreRecord) => holds(ordered, score),
  addIntoSongBook: (score: ScoreRecord) => keep(saved, score),
  addIntoToOrdersSongBook(score?: ScoreRecord) {
    if (score) keep(ordered, score);
  },

  /** Before the first byte of a file is there, so that whatever happens to its owner, nobody else gets it. */
  expectFile: (score: ScoreRecord) => put(arriving, score),
  stopExpecting: (score: ScoreRecord) => remove(arriving, score),
  /** Whose file is here may have deleted their account meanwhile. */
  async removeUnownedFiles(score: ScoreRecord) {
    if (![saved, ordered, arriving].some((list) => holds(list, score))) await removeFiles(score);
  },

  async removeFromSongBook(score: ScoreRecord, withFile = false) {
    if (withFile) await removeFiles(score);
    remove(isPurchased(score) ? ordered : saved, score);
  },
  /** Why the lists will be gone after this run, if so. */
  getLoss: () => getStorageError(songbookStoreChunk.getStorageKey()),
  removeAllFiles: () =>
    Promise.all([saved, ordered, arriving].flatMap(({ read }) => getStoreValue(read)).map(removeFiles)),
  /** Then every file on it is theirs. */
  isOnlyUser: () => readListsOfOthers().length === 0,

  sortSongBook: (sortKind: TSortKindEnum, sortType: TSortOrderEnum) =>
    void store.dispatch(changeSongbookSorting(sortKind, sortType)),
  searchText: (text: string) => void store.dispatch(changeSongbookSearchText(text)),
  cancelSearch: () => void store.dispatch(changeSongbookSearchText('')),
};
