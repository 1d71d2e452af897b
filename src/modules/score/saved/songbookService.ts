import { changeSongbookSearchText, changeSongbookSorting } from '@/legacy/songBookScores';
import type { TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import { getErrorIfNotStored, getStoreValue, readValuesOfOtherUsers, store } from '@/store';
import { removeOfflineCopies } from '../scoreFiles';
import type { ScoreRecord } from '../scoreRecord';
import { createOfflineScoreModel, type VLOfflineScore } from './offlineScore';
import { removeSavedPreview } from './savedPreviews';
import { isPurchased, defaultSongbookLists, songbookStoreChunk } from './songbookStoreChunk';

const { props, actions } = songbookStoreChunk;
const savedList = { getScores: props.getScores, setScores: actions.setScores };
const purchasedList = { getScores: props.getOrderScores, setScores: actions.setOrderScores };
const pendingList = { getScores: props.getArrivingScores, setScores: actions.setArrivingScores };
type ListAccess = typeof savedList;

const isInList = (list: ListAccess, { id }: ScoreRecord) =>
  getStoreValue(list.getScores).some((entry) => entry.id === id);

const getOtherUsersLists = () => readValuesOfOtherUsers(songbookStoreChunk.getStorageKey(), defaultSongbookLists);

/** Deletes the files of scores, unless another user of the device has saved the same score. They share its file. */
async function removeFiles(scores: ScoreRecord[]) {
  const otherEntries = getOtherUsersLists().flatMap((lists) => Object.values(lists).flat());
  const otherIds = new Set(otherEntries.map(({ id }) => id));
  const ids = scores.map(({ id }) => id).filter((id) => !otherIds.has(id));
  await Promise.all([removeOfflineCopies(ids), ...ids.map(removeSavedPreview)]);
}

/** Changes a list. Rereads it from storage first, so that the new list includes changes from other tabs. */
function updateList({ getScores, setScores }: ListAccess, updater: (scores: VLOfflineScore[]) => VLOfflineScore[]) {
  store.dispatch(songbookStoreChunk.reloadStoredValues());
  store.dispatch(setScores(updater(getStoreValue(getScores))));
}

/** Updates a score in place, or appends it. */
function upsertScore(list: ListAccess, score: ScoreRecord) {
  const entry = createOfflineScoreModel(score);
  updateList(list, (scores) =>
    scores.some(({ id }) => id === score.id)
      ? scores.map((old) => (old.id === score.id ? entry : old))
      : [...scores, entry],
  );
}

const removeFromList = (list: ListAccess, { id }: ScoreRecord) =>
  updateList(list, (scores) => scores.filter((entry) => entry.id !== id));

/** Adds a score to a list, and removes it from the list of scores that are still loading. */
function saveToList(list: ListAccess, score: ScoreRecord) {
  upsertScore(list, score);
  if (isInList(pendingList, score)) removeFromList(pendingList, score);
}

/** Reads and changes the lists of the songbook. To save a score for the user, use `songbookThunks`. */
export const songbookService = {
  isInSongBook: (score: ScoreRecord) => isInList(savedList, score),
  isInSongBookOrder: (score: ScoreRecord) => isInList(purchasedList, score),
  isPending: (score: ScoreRecord) => isInList(pendingList, score),
  addIntoSongBook: (score: ScoreRecord) => saveToList(savedList, score),
  addIntoToOrdersSongBook(score?: ScoreRecord) {
    if (score) saveToList(purchasedList, score);
  },

  /** Called before a file is downloaded or copied, so that it belongs to this user even if they sign out meanwhile. */
  addPendingScore: (score: ScoreRecord) => upsertScore(pendingList, score),
  removePendingScore: (score: ScoreRecord) => removeFromList(pendingList, score),
  /** Deletes the files of a score that is in no list, because saving it has failed or the account was deleted. */
  async removeUnownedFiles(score: ScoreRecord) {
    if (![savedList, purchasedList, pendingList].some((list) => isInList(list, score))) await removeFiles([score]);
  },

  async removeFromSongBook(score: ScoreRecord, shouldRemoveFiles = false) {
    if (shouldRemoveFiles) await removeFiles([score]);
    removeFromList(isPurchased(score) ? purchasedList : savedList, score);
    // Otherwise, an interrupted save of the same score would save it again.
    removeFromList(pendingList, score);
  },
  /** Returns why the lists will be lost when the app closes, or undefined if they are stored. */
  getStorageError: () => getErrorIfNotStored(songbookStoreChunk.getStorageKey()),
  removeAllFiles: () =>
    removeFiles([savedList, purchasedList, pendingList].flatMap(({ getScores }) => getStoreValue(getScores))),
  /** Whether this user is the only one on the device, so that all files belong to them. */
  isOnlyUser: () => getOtherUsersLists().length === 0,

  sortSongBook: (sortKind: TSortKindEnum, sortType: TSortOrderEnum) =>
    void store.dispatch(changeSongbookSorting(sortKind, sortType)),
  searchText: (text: string) => void store.dispatch(changeSongbookSearchText(text)),
  cancelSearch: () => void store.dispatch(changeSongbookSearchText('')),
};
