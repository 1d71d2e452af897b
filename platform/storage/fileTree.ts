import { createListeners } from '../listeners';
import { devicePaths } from './devicePaths';
import { type Entry, getDisk, type Records } from './disk';

/** The one spelling of a path. Nothing in it is decoded, and no way leads up. */
function normalize(path: string): string {
  const names = path
    .replace(/^file:\/\//, '')
    .split('/')
    .filter(Boolean);
  if (!names.length || names.some((name) => name === '.' || name === '..'))
    throw new Error(`"${path}" is no path of a file`);
  return `/${names.join('/')}`;
}

const parentOf = (path: string) => path.slice(0, path.lastIndexOf('/'));
const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1);

const missing = (path: string) => new DOMException(`"${path}" could not be found.`, 'NotFoundError');
const mismatch = (path: string) => new DOMException(`"${path}" is of another kind.`, 'TypeMismatchError');

const folderAt = (path: string): Entry => ({ path, isFile: false, size: 0, mtime: 0 });

/** The device's own folders are always there. */
async function lookUp(records: Records, path: string) {
  const isGiven = Object.values(devicePaths).some((given) => `${given}/`.startsWith(`${path}/`));
  return isGiven ? folderAt(path) : records.entry(path);
}

async function find(records: Records, path: string) {
  const entry = await lookUp(records, path);
  if (!entry) throw missing(path);
  return entry;
}

async function findFile(records: Records, path: string) {
  const entry = await find(records, path);
  const bytes = await records.bytes(path);
  if (!bytes) throw mismatch(path);
  return { entry, bytes };
}

/** With the folders on the way to it. What is refused changes nothing. */
async function put(records: Records, entry: Entry, bytes?: ArrayBuffer) {
  const old = await lookUp(records, entry.path);
  if (old && old.isFile !== entry.isFile) throw mismatch(entry.path);
  const parent = parentOf(entry.path);
  if (!old && parent) await put(records, folderAt(parent));
  if (!old || bytes) await records.put(entry, bytes);
}

const changes = createListeners<[path: string]>();
/** Hears the path of every file or folder that was written, moved away or deleted. */
export const onFileChange = changes.add;

const read = async <Result>(work: (records: Records) => Promise<Result>) =>
  (await getDisk()).transact('readonly', work);

async function change(paths: string[], work: (records: Records) => Promise<unknown>) {
  await (await getDisk()).transact('readwrite', work);
  for (const path of paths) changes.emit(path);
}

/** The file as it is now. Whatever happens at its path later, this one stays readable. */
export async function getFile(path: string): Promise<File> {
  const { entry, bytes } = await read((records) => findFile(records, normalize(path)));
  return new File([bytes], nameOf(entry.path), { lastModified: entry.mtime });
}

/** Writes a file in one step: readers find the old one or the new one, whole. A source that breaks off leaves no trace. */
export async function putFile(path: string, source: Blob): Promise<void> {
  const place = normalize(path);
  const bytes = await source.arrayBuffer();
  const entry = { path: place, isFile: true, size: bytes.byteLength, mtime: Date.now() };
  await change([place], (records) => put(records, entry, bytes));
}

/** Takes the place of a file at the new path. */
export async function moveFile(from: string, to: string): Promise<void> {
  const [source, target] = [normalize(from), normalize(to)];
  await change([source, target], async (records) => {
    const { entry, bytes } = await findFile(records, source);
    await put(records, { ...entry, path: target }, bytes);
    if (source !== target) await records.remove(source);
  });
}

/** With the folders on the way to it; one that is there stays as it is. */
export const makeFolder = (path: string) => change([], (records) => put(records, folderAt(normalize(path))));

/** Removes a file, or a folder with all that's in it. */
export async function removeEntry(path: string): Promise<void> {
  const place = normalize(path);
  await change([place], async (records) => {
    const gone = [await find(records, place), ...(await records.inside(place))];
    await Promise.all(gone.map((entry) => records.remove(entry.path)));
  });
}

/** The file counts as new again. */
export const touchFile = (path: string) =>
  change([], async (records) => {
    const place = normalize(path);
    await records.put({ ...(await find(records, place)), mtime: Date.now() });
  });

/**
 * Removes the files in a folder that nobody has written or touched since that time, and folders without a file, but
 * nothing in `kept`. It is one step: what somebody takes up meanwhile stays.
 */
export async function removeFilesOlderThan(folder: string, time: number, kept?: string): Promise<void> {
  const gone: string[] = [];
  await change(gone, async (records) => {
    const entries = await records.inside(normalize(folder));
    const staying = entries.filter(
      ({ path, isFile, mtime }) => isFile && (mtime >= time || path.startsWith(`${kept}/`)),
    );
    const isOnTheWay = (place: string) => staying.some(({ path }) => `${path}/`.startsWith(`${place}/`));
    gone.push(...entries.map(({ path }) => path).filter((path) => !isOnTheWay(path)));
    await Promise.all(gone.map((path) => records.remove(path)));
  });
}

const describe = ({ path, size, mtime, isFile }: Entry) => ({
  name: nameOf(path),
  path,
  size,
  /** When it was last written. */
  mtime: new Date(mtime),
  isFile: () => isFile,
  isDirectory: () => !isFile,
});

export const getEntry = async (path: string) => describe(await read((records) => find(records, normalize(path))));

export async function listFolder(path: string) {
  const folder = normalize(path);
  const inside = await read(async (records) => {
    if ((await find(records, folder)).isFile) throw mismatch(folder);
    return records.inside(folder);
  });
  return inside
    .filter((entry) => parentOf(entry.path) === folder)
    .map(describe)
    .sort((a, b) => (a.name < b.name ? -1 : 1));
}
