/** Where score files lie: those opened online in a cache, those saved by the user among the app's documents. */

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
import { createModuleState, getPersistStorageUser } from '@/store';
import { createOfflineScoreModel } from './offlineScore';
import type { ScoreRecord } from './scoreRecord';
import { performGetScoreInfoRequest, type ScoreUsage, type VLScoreInfo } from './scoreServices';

type Id = number | string;
type Revision = number | string | null;

const cacheFolder = `${directiryPaths.temporaryDirectory}/Cached`;
/** What guests have opened, anybody may read. */
const guestsCache = `${cacheFolder}/guests`;
/** A user may have opened what only they may read: it opens for nobody else on the device. */
function getCache() {
  const userId = getPersistStorageUser();
  return userId ? `${cacheFolder}/${userId}` : guestsCache;
}
export const getLocalScoreDirectoryPath = (isOffline?: boolean) =>
  isOffline ? directiryPaths.documentDirectory : getCache();
export const getLocalScoreRelativePath = (name: string, isOffline?: boolean) =>
  `${getLocalScoreDirectoryPath(isOffline)}/${name}`;

/** Of the files that the score engine reads. */
export const scoreExtension = 'vlpz';

/** "1234-55.vlpz" */
export const getScoreFileName = (id: Id, revision?: Revision, kind?: string) =>
  `${id}${revision ? `-${revision}` : ''}${kind ? `.${kind}` : ''}`;
export const getScoreFileUrl = (id: Id, revision?: Revision, kind?: string) =>
  getLocalScoreRelativePath(getScoreFileName(id, revision, kind));
export const getOfflineScoreFileUrl = (id: Id, revision?: Revision, kind?: string) =>
  getLocalScoreRelativePath(getScoreFileName(id, revision, kind), true);

const scoreFilePattern = new RegExp(`^(.*/)?([^/]*)\\.(${scoreExtension}|pdf)$`, 's');

/** What the name of a score file tells; nothing for any other file. */
export function getScoreNameParts(path: string) {
  const [, filePath = '', fileName = '', fileType] = scoreFilePattern.exec(path) ?? [];
  if (!fileType) return undefined;
  const [identifier = '', revision] = fileName.split('-');
  return { filePath, fileName, fileType, identifier, revision };
}

/** A file that doesn't come from the catalogue may have any name. */
export const getScoreFileID = (identifier: string) => {
  const id = Number(identifier);
  return Number.isNaN(id) ? legacyUtils.hashCode(identifier) : id;
};

/** Earlier versions kept everybody's files beside these folders, where nothing tells who may read them. */
export async function prepareCache() {
  await mkdir(cacheFolder);
  const entries = (await readDir(cacheFolder)) ?? [];
  await Promise.all(entries.filter((entry) => entry.isFile()).map(({ path }) => unlink(path)));
}

const deleted = createModuleState('device', () => ({ caches: new Set<string>() }));

/** For an account that is gone. What is still on its way there goes when it comes. */
export function removeUserCache() {
  const cache = getCache();
  deleted.caches.add(cache);
  return fileSystem.deleteOlder(cache, Infinity);
}

/** The stored files of a score, the newest revision first. */
async function findScoreFiles(id: Id, isOffline?: boolean) {
  const folders = isOffline ? [directiryPaths.documentDirectory] : [...new Set([getCache(), guestsCache])];
  const entries = await Promise.all(folders.map(readDir));
  return entries
    .flatMap((inFolder) => inFolder ?? [])
    .filter((entry) => entry.isFile())
    .map(({ path, name }) => ({ path, ...getScoreNameParts(name) }))
    .filter(({ identifier }) => identifier !== undefined && getScoreFileID(identifier) === Number(id))
    .sort((a, b) => Number(b.revision ?? 0) - Number(a.revision ?? 0));
}

/** Whether a file is still there. From now on it counts as new: a start clears the cache of what nobody opens any more. */
async function takeUp(path: string) {
  // A full browser refuses that, and has the file all the same.
  await succeeds(fileSystem.touch(path));
  return fileSystem.exists(path);
}

export async function getExistingScoreUrl(id: Id, isOffline?: boolean): Promise<string | undefined> {
  const [newest] = await findScoreFiles(id, isOffline);
  return newest && (await takeUp(newest.path)) ? newest.path : undefined;
}

/** Frees the device of a saved score, but for the copy that is to stay. */
export async function removeOfflineCopies(id: Id, keptPath?: string) {
  const copies = await findScoreFiles(id, true);
  await Promise.all(copies.filter(({ path }) => path !== keptPath).map(({ path }) => unlink(path)));
}

/** The path of the score's file, which is fetched only when the service has another revision. */
export async function downloadScore(info: VLScoreInfo): Promise<string> {
  const { score, revision } = info;
  const cache = getCache();
  const kind = score.isPdf ? 'pdf' : scoreExtension;
  const toFile = getScoreFileUrl(score.id, revision, kind);
  const stored = await findScoreFiles(score.id);
  const current = stored.find((file) => revision && file.revision === String(revision));
  if (current && (await takeUp(current.path))) return current.path;
  await Promise.all(stored.map(({ path }) => unlink(path)));

  const answer = await downloadFile2({ fromUrl: info.fileUrl(kind) ?? '', toFile });
  if (answer.type === 'error') throw answer.error;
  if (deleted.caches.has(cache)) await unlink(toFile);
  return toFile;
}

export const downloadScoreFile = async (score: Pick<ScoreRecord, 'id'>, usage: ScoreUsage) =>
  downloadScore(await performGetScoreInfoRequest(score.id, usage, true));

/** Keeps a downloaded file for times without a network. */
export async function saveOfflineCopy(score: ScoreRecord, cached: string) {
  const saved = getOfflineScoreFileUrl(score.id, score.revision, getFileExtension(cached));
  await fileSystem.askToKeep();
  await copyFile(cached, saved);
  await removeOfflineCopies(score.id, saved);
}

/** Saves a score's file, and answers with its entry for the songbook. */
export async function createOfflineScore(score: ScoreRecord) {
  await saveOfflineCopy(score, await downloadScoreFile(score, 'OFFLINE'));
  return createOfflineScoreModel(score);
}
