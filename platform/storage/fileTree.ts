import { devicePaths } from './devicePaths';
import { transact } from './disk';
import type { Entry, Records } from './indexedDbDisk';

/** Returns the normalized form of a path, without decoding it. Throws if it's empty or contains "." or "..". */
function normalizePath(path: string): string {
  const segments = path
    .replace(/^file:\/\//, '')
    .split('/')
    .filter(Boolean);
  if (!segments.length || segments.some((segment) => segment === '.' || segment === '..'))
    throw new Error(`"${path}" is no path of a file`);
  return `/${segments.join('/')}`;
}

const getParentPath = (path: string) => path.slice(0, path.lastIndexOf('/'));
const getName = (path: string) => path.slice(path.lastIndexOf('/') + 1);

const createNotFoundError = (path: string) => new DOMException(`"${path}" could not be found.`, 'NotFoundError');
const createMismatchError = (path: string) => new DOMException(`"${path}" is of another kind.`, 'TypeMismatchError');

const createFolderEntry = (path: string): Entry => ({ path, isFile: false, size: 0, mtime: 0 });

/** Returns the entry of a file or folder, if it exists. The folders in `devicePaths` always do. */
async function lookUpEntry(records: Records, path: string) {
  const alwaysExists = Object.values(devicePaths).some((folder) => `${folder}/`.startsWith(`${path}/`));
  return alwaysExists ? createFolderEntry(path) : records.getEntry(path);
}

async function findEntry(records: Records, path: string) {
  const entry = await lookUpEntry(records, path);
  if (!entry) throw createNotFoundError(path);
  return entry;
}

async function findFile(records: Records, path: string) {
  const entry = await findEntry(records, path);
  const bytes = await records.getBytes(path);
  if (!bytes) throw createMismatchError(path);
  return { entry, bytes };
}

/**
 * Writes a file or folder, and its missing parent folders. Throws and changes nothing if a file would replace a folder,
 * or a folder a file.
 */
async function putEntry(records: Records, entry: Entry, bytes?: ArrayBuffer) {
  const existingEntry = await lookUpEntry(records, entry.path);
  if (existingEntry && existingEntry.isFile !== entry.isFile) throw createMismatchError(entry.path);
  const parentPath = getParentPath(entry.path);
  if (!existingEntry && parentPath) await putEntry(records, createFolderEntry(parentPath));
  if (!existingEntry || bytes) await records.put(entry, bytes);
}

/** Returns a file in its current version, which stays readable even if the file is changed or deleted later. */
export async function getFile(path: string): Promise<File> {
  const { entry, bytes } = await transact('readonly', (records) => findFile(records, normalizePath(path)));
  return new File([bytes], getName(entry.path), { lastModified: entry.mtime });
}

/** Writes a file in one step, so that readers never get a part of it. If `content` can't be read, nothing changes. */
export async function putFile(path: string, content: Blob): Promise<void> {
  const normalizedPath = normalizePath(path);
  const bytes = await content.arrayBuffer();
  const entry = { path: normalizedPath, isFile: true, size: bytes.byteLength, mtime: Date.now() };
  await transact('readwrite', (records) => putEntry(records, entry, bytes));
}

/** Moves a file. Replaces a file at the new path. */
export async function moveFile(from: string, to: string): Promise<void> {
  const [sourcePath, targetPath] = [normalizePath(from), normalizePath(to)];
  await transact('readwrite', async (records) => {
    const { entry, bytes } = await findFile(records, sourcePath);
    await putEntry(records, { ...entry, path: targetPath }, bytes);
    if (sourcePath !== targetPath) await records.remove(sourcePath);
  });
}

/** Creates a folder and missing parent folders. An existing folder stays as it is. */
export const makeFolder = (path: string) =>
  transact('readwrite', (records) => putEntry(records, createFolderEntry(normalizePath(path))));

/** Removes a file, or a folder with everything in it. */
export async function removeEntry(path: string): Promise<void> {
  const normalizedPath = normalizePath(path);
  await transact('readwrite', async (records) => {
    const removedEntries = [
      await findEntry(records, normalizedPath),
      ...(await records.getDescendants(normalizedPath)),
    ];
    await Promise.all(removedEntries.map((entry) => records.remove(entry.path)));
  });
}

/** Marks a file as just written, so that `removeFilesOlderThan` keeps it. */
export const touchFile = (path: string) =>
  transact('readwrite', async (records) => {
    await records.put({ ...(await findEntry(records, normalizePath(path))), mtime: Date.now() });
  });

/**
 * Removes files in a folder that were last written or touched before `time`, and folders without files. Files in
 * `keptFolder` stay. Runs in a single transaction, so that no file is removed that was touched in the meantime.
 */
export async function removeFilesOlderThan(folder: string, time: number, keptFolder?: string): Promise<void> {
  await transact('readwrite', async (records) => {
    const entries = await records.getDescendants(normalizePath(folder));
    const remainingFiles = entries.filter(
      ({ path, isFile, mtime }) => isFile && (mtime >= time || path.startsWith(`${keptFolder}/`)),
    );
    const isNeeded = (entryPath: string) => remainingFiles.some(({ path }) => `${path}/`.startsWith(`${entryPath}/`));
    const removedPaths = entries.map(({ path }) => path).filter((path) => !isNeeded(path));
    await Promise.all(removedPaths.map((path) => records.remove(path)));
  });
}

const toFileInfo = ({ path, size, mtime, isFile }: Entry) => ({
  name: getName(path),
  path,
  size,
  /** Time of the last write. */
  mtime: new Date(mtime),
  isFile: () => isFile,
});

export const getEntry = async (path: string) =>
  toFileInfo(await transact('readonly', (records) => findEntry(records, normalizePath(path))));

export async function listFolder(path: string) {
  const normalizedPath = normalizePath(path);
  const descendants = await transact('readonly', async (records) => {
    if ((await findEntry(records, normalizedPath)).isFile) throw createMismatchError(normalizedPath);
    return records.getDescendants(normalizedPath);
  });
  return descendants
    .filter((entry) => getParentPath(entry.path) === normalizedPath)
    .map(toFileInfo)
    .sort((a, b) => (a.name < b.name ? -1 : 1));
}
