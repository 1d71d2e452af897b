/** Manages score files. Opened scores are in a cache, saved scores in the app's documents folder. */

import {
  copyFile,
  directiryPaths,
  downloadFile2,
  fileSystem,
  getFileExtension,
  mkdir,
  readDir,
  succeeds,
  unlink,
} from '@/core';
import { legacyUtils } from '@/records/legacyUtils';
import { createStateOutsideStore, getPersistStorageUser } from '@/store';
import { createOfflineScoreModel } from './saved/offlineScore';
import type { ScoreRecord } from './scoreRecord';
import { performGetScoreInfoRequest, type ScoreUsage, type VLScoreInfo } from './scoreServices';

type Id = number | string;
type Revision = number | string | null;

const cacheFolder = `${directiryPaths.temporaryDirectory}/Cached`;
/** Cache of the scores that guests have opened. All users of the device can open them. */
const guestsCache = `${cacheFolder}/guests`;
/** Returns the cache of the current user. It's separate, because other users may not be allowed to open its scores. */
function getCache() {
  const userId = getPersistStorageUser();
  return userId ? `${cacheFolder}/${userId}` : guestsCache;
}
export const getLocalScoreDirectoryPath = (isOffline?: boolean) =>
  isOffline ? directiryPaths.documentDirectory : getCache();
export const getLocalScoreRelativePath = (name: string, isOffline?: boolean) =>
  `${getLocalScoreDirectoryPath(isOffline)}/${name}`;

/** Extension of the files that the score engine reads. */
export const scoreExtension = 'vlpz';

/** Returns a name such as "1234-55.vlpz". */
export const getScoreFileName = (id: Id, revision?: Revision, extension?: string) =>
  `${id}${revision ? `-${revision}` : ''}${extension ? `.${extension}` : ''}`;
export const getScoreFileUrl = (id: Id, revision?: Revision, extension?: string) =>
  getLocalScoreRelativePath(getScoreFileName(id, revision, extension));
export const getOfflineScoreFileUrl = (id: Id, revision?: Revision, extension?: string) =>
  getLocalScoreRelativePath(getScoreFileName(id, revision, extension), true);

const scoreFilePattern = new RegExp(`^(.*/)?([^/]*)\\.(${scoreExtension}|pdf)$`, 's');

/** Splits the path of a score file into its parts. Returns undefined for any other file. */
export function getScoreNameParts(path: string) {
  const [, filePath = '', fileName = '', fileType] = scoreFilePattern.exec(path) ?? [];
  if (!fileType) return undefined;
  const [identifier = '', revision] = fileName.split('-');
  return { filePath, fileName, fileType, identifier, revision };
}

/** Returns the id in a file name, or a hash of the name for files that don't come from the catalog. */
export const getScoreFileID = (identifier: string) => {
  const id = Number(identifier);
  return Number.isNaN(id) ? legacyUtils.hashCode(identifier) : id;
};

/** Creates the cache folder. Deletes files of earlier app versions: it's unknown which user may open them. */
export async function prepareCache() {
  await mkdir(cacheFolder);
  const entries = (await readDir(cacheFolder)) ?? [];
  await Promise.all(entries.filter((entry) => entry.isFile()).map(({ path }) => unlink(path)));
}

const state = createStateOutsideStore('device', () => ({ deletedCaches: new Set<string>() }));

/** Deletes the cache of a user who has deleted their account. Running downloads are deleted when they finish. */
export function removeUserCache() {
  const cachePath = getCache();
  state.deletedCaches.add(cachePath);
  return fileSystem.deleteOlder(cachePath, Infinity);
}

/**
 * Finds the cached or saved files of scores, last used first. The highest revision can be outdated, if the service has
 * gone back to an older one.
 */
async function findScoreFiles(ids: Id[], isOffline?: boolean) {
  const idSet = new Set(ids.map(Number));
  const folderPaths = isOffline ? [directiryPaths.documentDirectory] : [...new Set([getCache(), guestsCache])];
  const entryLists = await Promise.all(folderPaths.map(readDir));
  return entryLists
    .flatMap((folderEntries) => folderEntries ?? [])
    .filter((entry) => entry.isFile())
    .map(({ path, name, mtime }) => ({ path, mtime, ...getScoreNameParts(name) }))
    .filter(({ identifier }) => identifier !== undefined && idSet.has(getScoreFileID(identifier)))
    .sort((a, b) => Number(b.mtime) - Number(a.mtime));
}

/** Marks a file as used, so that the cleanup at startup keeps it. Resolves to false if the file doesn't exist. */
const markAsUsed = (path: string) => succeeds(fileSystem.touch(path));

export async function getExistingScoreUrl(id: Id, isOffline?: boolean): Promise<string | undefined> {
  const [latestFile] = await findScoreFiles([id], isOffline);
  // The cleanup never deletes saved files. Don't mark them, because on a full disk, a failed write makes them unreadable.
  if (isOffline) return latestFile?.path;
  return latestFile && (await markAsUsed(latestFile.path)) ? latestFile.path : undefined;
}

/** Deletes the saved files of scores. */
export async function removeOfflineCopies(ids: Id[]) {
  const copies = await findScoreFiles(ids, true);
  await Promise.all(copies.map(({ path }) => unlink(path)));
}

/** Resolves to the path of the score's file. Downloads it unless this revision is in the cache. */
export async function downloadScore(info: VLScoreInfo): Promise<string> {
  const { score, revision } = info;
  const cachePath = getCache();
  const fileKind = score.isPdf ? 'pdf' : scoreExtension;
  const targetPath = getScoreFileUrl(score.id, revision, fileKind);
  const cachedFiles = await findScoreFiles([score.id]);
  const currentFile = cachedFiles.find((file) => revision && file.revision === String(revision));
  if (currentFile && (await markAsUsed(currentFile.path))) {
    // Delete other revisions only now. During the download, the user may open one, and the download may fail.
    const otherRevisions = cachedFiles.filter((file) => file.revision !== currentFile.revision);
    await Promise.all(otherRevisions.map(({ path }) => unlink(path)));
    return currentFile.path;
  }

  const result = await downloadFile2({ fromUrl: info.fileUrl(fileKind) ?? '', toFile: targetPath });
  if (result.type === 'error') throw result.error;
  if (state.deletedCaches.has(cachePath)) await unlink(targetPath);
  return targetPath;
}

export const downloadScoreFile = async (score: Pick<ScoreRecord, 'id'>, usage: ScoreUsage) =>
  downloadScore(await performGetScoreInfoRequest(score.id, usage, true));

/** Copies a downloaded file to the saved scores, so that it opens offline. Resolves to its new path. */
export async function saveOfflineCopy(score: ScoreRecord, cachedPath: string) {
  const targetPath = getOfflineScoreFileUrl(score.id, score.revision, getFileExtension(cachedPath));
  await copyFile(cachedPath, targetPath);
  return targetPath;
}

/** Saves a score's file, and resolves to a new songbook entry for it. Rejects if a reload would lose the file. */
export async function createOfflineScore(score: ScoreRecord) {
  const cachedPath = await downloadScoreFile(score, 'OFFLINE');
  // Find the old files first. Otherwise, two attempts to save a score could delete each other's new file.
  const oldFiles = await findScoreFiles([score.id], true);
  const newPath = await saveOfflineCopy(score, cachedPath);
  await fileSystem.ensurePersistence(newPath);
  // Delete the old files only now. On a full disk, another user of the device may still need them.
  await Promise.all(oldFiles.filter(({ path }) => path !== newPath).map(({ path }) => unlink(path)));
  return createOfflineScoreModel(score);
}
