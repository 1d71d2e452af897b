import { createListeners } from '../listeners';
import { devicePaths } from './devicePaths';
import { type FileHandle, type Folder, MemoryFolder } from './memoryFolder';

interface FileEntry {
  name: string;
  path: string;
  size: number;
  /** When it was last written. */
  mtime: Date;
  isFile(): boolean;
  isDirectory(): boolean;
}

/** Files on their way in. They move to their place when they are whole, so nobody ever meets half a file. */
const arrivals = 'arrivals';

async function openDisk(): Promise<Folder> {
  try {
    return (await navigator.storage.getDirectory()) as unknown as Folder;
  } catch {
    return new MemoryFolder();
  }
}

async function openRoot() {
  const disk = await openDisk();
  await disk.removeEntry(arrivals, { recursive: true }).catch(() => {});
  await Promise.all(Object.values(devicePaths).map((path) => enter(split(path), true, disk)));
  return disk;
}

let root: Promise<Folder> | undefined;
const getRoot = () => (root ??= openRoot());

/** The names on the way to a file. Nothing in a path is decoded, and no way leads up. */
function split(path: string): string[] {
  const names = path
    .replace(/^file:\/\//, '')
    .split('/')
    .filter(Boolean);
  if (!names.length || names.some((name) => name === '.' || name === '..'))
    throw new Error(`"${path}" is no path of a file`);
  return names;
}

const join = (names: string[]) => `/${names.join('/')}`;

async function enter(names: string[], create = false, from?: Folder) {
  let folder = from ?? (await getRoot());
  for (const name of names) folder = await folder.getDirectoryHandle(name, { create });
  return folder;
}

const changes = createListeners<[path: string]>();
/** Hears the path of every file or folder that was written, moved away or deleted. */
export const onFileChange = changes.add;

export async function getFile(path: string): Promise<File> {
  const names = split(path);
  const folder = await enter(names.slice(0, -1));
  return (await folder.getFileHandle(names.at(-1)!)).getFile();
}

/** Writes a file in one step: readers find the old one or the new one, whole. A source that breaks off leaves no trace. */
export async function putFile(path: string, source: ReadableStream<Uint8Array<ArrayBuffer>>): Promise<void> {
  const names = split(path);
  const name = names.at(-1)!;
  const waiting = await (await getRoot()).getDirectoryHandle(arrivals, { create: true });
  const arrival = crypto.randomUUID();
  const file = await waiting.getFileHandle(arrival, { create: true });
  try {
    await source.pipeTo(await file.createWritable());
    await file.move(await enter(names.slice(0, -1), true), name);
  } catch (error) {
    await waiting.removeEntry(arrival).catch(() => {});
    throw error;
  }
  changes.emit(join(names));
}

/** Takes the place of a file at the new path. */
export async function moveFile(from: string, to: string): Promise<void> {
  const source = split(from);
  const target = split(to);
  const file = await (await enter(source.slice(0, -1))).getFileHandle(source.at(-1)!);
  await file.move(await enter(target.slice(0, -1), true), target.at(-1)!);
  changes.emit(join(source));
  changes.emit(join(target));
}

/** With the folders on the way to it; one that is there stays as it is. */
export async function makeFolder(path: string): Promise<void> {
  await enter(split(path), true);
}

async function describe(path: string, handle: Folder | FileHandle): Promise<FileEntry> {
  const file = handle.kind === 'file' ? await handle.getFile() : undefined;
  return {
    name: split(path).at(-1)!,
    path,
    size: file?.size ?? 0,
    mtime: new Date(file?.lastModified ?? 0),
    isFile: () => !!file,
    isDirectory: () => !file,
  };
}

export async function listFolder(path: string): Promise<FileEntry[]> {
  const names = split(path);
  const entries: Promise<FileEntry>[] = [];
  for await (const [name, handle] of (await enter(names)).entries())
    entries.push(describe(join([...names, name]), handle));
  return (await Promise.all(entries)).toSorted((a, b) => (a.name < b.name ? -1 : 1));
}

export async function getEntry(path: string): Promise<FileEntry> {
  const names = split(path);
  const folder = await enter(names.slice(0, -1));
  const name = names.at(-1)!;
  const handle = await folder.getFileHandle(name).catch(() => folder.getDirectoryHandle(name));
  return describe(join(names), handle);
}

/** Removes a file, or a folder with all that's in it. */
export async function removeEntry(path: string): Promise<void> {
  const names = split(path);
  const folder = await enter(names.slice(0, -1));
  await folder.removeEntry(names.at(-1)!, { recursive: true });
  changes.emit(join(names));
}
