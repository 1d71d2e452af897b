import { createListeners } from '../listeners';
import { devicePaths } from './devicePaths';
import { type Entry, getDisk, type Records } from './disk';

/** Returns the normalized form of a path, without decoding it. Throws if it's empty or contains "." or "..". */
function normalize(path: string): string {
  const names = path
    .replace(/^file:\/\//, '')
    .split('/')
    .filter(Boolean);
  if (!names.length || names.some((name) => name === '.' || name === '..'))
    throw new Error(`"${path}" is no path of a file`);
  return `/${names.join('/')}`;
}

const getParentPath = (path: string) => path.slice(0, path.lastIndexOf('/'));
const getName = (path: string) => path.slice(path.lastIndexOf('/') + 1);

const createNotFoundError = (path: string) => new DOMException(`"${path}" could not be found.`, 'NotFoundError');
const createMismatchError = (path: string) => new DOMException(`"${path}" is of another kind.`, 'TypeMismatchError');

const createFolderEntry = (path: string): Entry => ({ path, isFile: false, size: 0, mtime: 0 });

/** Returns the entry of a file or folder, if it exists. The folders in `devicePaths` always do. */
async function lookUp(records: Records, path: string) {
  const isDeviceFolder = Object.values(devicePaths).some((folder) => `${folder}/`.startsWith(`${path}/`));
  return isDeviceFolder ? createFolderEntry(path) : records.getEntry(path);
}

async function find(records: Records, path: string) {
  const entry = await lookUp(records, path);
  if (!entry) throw createNotFoundError(path);
  return entry;
}

async function findFile(records: Records, path: string) {
  const entry = await find(records, path);
  const bytes = await records.getBytes(path);
  if (!bytes) throw createMismatchError(path);
  return { entry, bytes };
}

/**
 * Writes a file or folder, and its missing parent folders. Throws and changes nothing if a file would replace a folder,
 * or a folder a file.
 */
async function put(records: Records, entry: Entry, bytes?: ArrayBuffer) {
  const existingEntry = await lookUp(records, entry.path);
  if (existingEntry && existingEntry.isFile !== entry.isFile) throw createMismatchError(entry.path);
  const parent = getParentPath(entry.path);
  if (!existingEntry && parent) await put(records, createFolderEntry(parent));
  if (!existingEntry || bytes) await records.put(entry, bytes);
}

const changes = createListeners<[path: string]>();
/** Calls back with the path of each file that was written or moved, and of each file or folder that was deleted. */
export const onFileChange = changes.add;

const read = async <Result>(work: (records: Records) => Promise<Result>) =>
  (await getDisk()).transact('readonly', work);

async function change(paths: string[], work: (records: Records) => Promise<unknown>) {
  await (await getDisk()).transact('readwrite', work);
  for (const path of paths) changes.emit(path);
}

/** Returns a file in its current version, which stays readable even if the file is changed or deleted later. */
export async function getFile(path: string): Promise<File> {
  const { entry, bytes } = await read((records) => findFile(records, normalize(path)));
  return new File([bytes], getName(entry.path), { lastModified: entry.mtime });
}

/** Writes a file in one step, so that readers never get a part of it. If `source` can't be read, nothing changes. */
export async function putFile(path: string, source: Blob): Promise<void> {
  const normalizedPath = normalize(path);
  const bytes = await source.arrayBuffer();
  const entry = { path: normalizedPath, isFile: true, size: bytes.byteLength, mtime: Date.now() };
  await change([normalizedPath], (records) => put(records, entry, bytes));
}

/** Moves a file. Replaces a file at the new path. */
export async function moveFile(from: string, to: string): Promise<void> {
  const [source, target] = [normalize(from), normalize(to)];
  await change([source, target], async (records) => {
    const { entry, bytes } = await findFile(records, source);
    await put(records, { ...entry, path: target }, bytes);
    if (source !== target) await records.remove(source);
  });
}

/** Creates a folder and missing parent folders. An existing folder stays as it is. */
export const makeFolder = (path: string) => change([], (records) => put(records, createFolderEntry(normalize(path))));

/** Removes a file, or a folder with everything in it. */
export async function removeEntry(path: string): Promise<void> {
  const normalizedPath = normalize(path);
  await change([normalizedPath], async (records) => {
    const removedEntries = [await find(records, normalizedPath), ...(await records.getDescendants(normalizedPath))];
    await Promise.all(removedEntries.map((entry) => records.remove(entry.path)));
  });
}

/** Marks a file as just written, so that `removeFilesOlderThan` keeps it. */
export const touchFile = (path: string) =>
  change([], async (records) => {
    const normalizedPath = normalize(path);
    await records.put({ ...(await find(records, normalizedPath)), mtime: Date.now() });
  });

/**
 * Removes files in a folder that were last written or touched before `time`, and folders without files. Files in
 * `keptFolder` stay. Runs in a single transaction, so that no file is removed that was touched in the meantime.
 */
export async function removeFilesOlderThan(folder: string, time: number, keptFolder?: string): Promise<void> {
  const removedPaths: string[] = [];
  await change(removedPaths, async (records) => {
    const entries = await records.getDescendants(normalize(folder));
    const remainingFiles = entries.filter(
      ({ path, isFile, mtime }) => isFile && (mtime >= time || path.startsWith(`${keptFolder}/`)),
    );
    const isNeeded = (entryPath: string) => remainingFiles.some(({ path }) => `${path}/`.startsWith(`${entryPath}/`));
    removedPaths.push(...entries.map(({ path }) => path).filter((path) => !isNeeded(path)));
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
  isDirectory: () => !isFile,
});

export const getEntry = async (path: string) => toFileInfo(await read((records) => find(records, normalize(path))));

export async function listFolder(path: string) {
  const folder = normalize(path);
  const descendants = await read(async (records) => {
    if ((await find(records, folder)).isFile) throw createMismatchError(folder);
    return records.getDescendants(folder);
  });
  return descendants
    .filter((entry) => getParentPath(entry.path) === folder)
    .map(toFileInfo)
    .sort((a, b) => (a.name < b.name ? -1 : 1));
}
