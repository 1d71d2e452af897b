import { changeSongbookSearchText, changeSongbookSorting } from '@/legacy/songBookScores';
import { createOfflineScoreModel, type VLOfflineScore } from '@/modules/score/offlineScore';
import { removeSavedPreview } from '@/modules/score/savedPreviews';
import { removeOfflineCopies } from '@/modules/score/scoreFiles';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import type { TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import { getErrorIfNotStored, getStoreValue, readValuesOfOtherUsers, store } from '@/store';
import { isPurchased, defaultSongbookLists, songbookStoreChunk } from './songbookStoreChunk';

const { props, actions } = songbookStoreChunk;
const saved = { read: props.getScores, write: actions.setScores };
const ordered = { read: props.getOrderScores, write: actions.setOrderScores };
const arriving = { read: props.getArrivingScores, write: actions.setArrivingScores };
type List = typeof saved;

const holds = (list: List, { id }: ScoreRecord) => getStoreValue(list.read).some((entry) => entry.id === id);

const readListsOfOthers = () => readValuesOfOtherUsers(songbookStoreChunk.getStorageKey(), defaultSongbookLists);

/** Whether another user of the device has saved the same score. They share its file. */
const isKeptByOthers = ({ id }: ScoreRecord) =>
  readListsOfOthers().some((lists) =>
    Object.values(lists)
      .flat()
      .some((entry) => entry.id === id),
  );

/** Deletes the files of a score, unless another user has saved it, too. */
async function removeFiles(score: ScoreRecord) {
  if (!isKeptByOthers(score)) await Promise.all([removeOfflineCopies(score.id), removeSavedPreview(score.id)]);
}

/** Changes a list. Rereads it from storage first, so that the new list includes changes from other tabs. */
function change({ read, write }: List, edit: (scores: VLOfflineScore[]) => VLOfflineScore[]) {
  store.dispatch(songbookStoreChunk.reloadStoredValues());
  store.dispatch(write(edit(getStoreValue(read))));
}

/** Updates a score in place, or appends it. */
function put(list: List, score: ScoreRecord) {
  const entry = createOfflineScoreModel(score);
  change(list, (scores) =>
    scores.some(({ id }) => id === score.id)
      ? scores.map((old) => (old.id === score.id ? entry : old))
      : [...scores, entry],
  );
}

const remove = (list: List, { id }: ScoreRecord) => change(list, (scores) => scores.filter((entry) => entry.id !== id));

/** Adds a score to a list, and removes it from the list of scores that are still loading. */
function keep(list: List, score: ScoreRecord) {
  put(list, score);
  if (holds(arriving, score)) remove(arriving, score);
}

/** Reads and changes the lists of the songbook. To save a score for the user, use `songbookThunks`. */
export const songbookService = {
  isInSongBook: (score: ScoreRecord) => holds(saved, score),
  isInSongBookOrder: (score: ScoreRecord) => holds(ordered, score),
  addIntoSongBook: (score: ScoreRecord) => keep(saved, score),
  addIntoToOrdersSongBook(score?: ScoreRecord) {
    if (score) keep(ordered, score);
  },

  /** Called before a file is downloaded or copied, so that it belongs to this user even if they sign out meanwhile. */
  expectFile: (score: ScoreRecord) => put(arriving, score),
  stopExpecting: (score: ScoreRecord) => remove(arriving, score),
  /** Deletes the files of a score that is in no list, for example because the user has deleted their account. */
  async removeUnownedFiles(score: ScoreRecord) {
    if (![saved, ordered, arriving].some((list) => holds(list, score))) await removeFiles(score);
  },

  async removeFromSongBook(score: ScoreRecord, withFile = false) {
    if (withFile) await removeFiles(score);
    remove(isPurchased(score) ? ordered : saved, score);
  },
  /** Returns why the lists will be lost when the app closes, or undefined if they are stored. */
  getLoss: () => getErrorIfNotStored(songbookStoreChunk.getStorageKey()),
  removeAllFiles: () =>
    Promise.all([saved, ordered, arriving].flatMap(({ read }) => getStoreValue(read)).map(removeFiles)),
  /** Whether this user is the only one on the device, so that all files belong to them. */
  isOnlyUser: () => readListsOfOthers().length === 0,

  sortSongBook: (sortKind: TSortKindEnum, sortType: TSortOrderEnum) =>
    void store.dispatch(changeSongbookSorting(sortKind, sortType)),
  searchText: (text: string) => void store.dispatch(changeSongbookSearchText(text)),
  cancelSearch: () => void store.dispatch(changeSongbookSearchText('')),
};
