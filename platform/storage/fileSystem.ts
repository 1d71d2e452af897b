import type { UnzipFileInfo, Unzipped } from 'fflate';
import { createRecordedMethod, createRecordedInterface, consumeFailure } from '../deviceHooks';
import { toHex } from '../ids';
import { devicePaths } from './devicePaths';
import { reopenDiskIfFailed } from './disk';
import { downloadFile, stopDownload } from './downloads';
import {
  getEntry,
  getFile,
  listFolder,
  makeFolder,
  moveFile,
  putFile,
  removeEntry,
  removeFilesOlderThan,
  touchFile,
} from './fileTree';
import { NotStoredError } from './notStoredError';

type Bytes = Uint8Array<ArrayBuffer>;

const toBinaryString = (bytes: Bytes) => Array.from(bytes, (byte) => String.fromCharCode(byte)).join('');

async function readFile(path: string, encoding: 'utf8' | 'base64' = 'utf8'): Promise<string> {
  const failure = consumeFailure('fileSystem.readFile');
  if (failure) throw failure;
  const file = await getFile(path);
  return encoding === 'utf8' ? file.text() : btoa(toBinaryString(new Uint8Array(await file.arrayBuffer())));
}

const exists = (path: string) =>
  getEntry(path).then(
    () => true,
    () => false,
  );

const copyFile = async (from: string, to: string) => putFile(to, await getFile(from));

const leavesFolder = (name: string) => /^[/\\]|^[a-z]:/i.test(name) || name.split(/[/\\]/).includes('..');

async function writeEntries(entries: Unzipped, folderPath: string) {
  await makeFolder(folderPath);
  for (const [name, content] of Object.entries(entries)) {
    if (name.endsWith('/')) await makeFolder(`${folderPath}/${name}`);
    else await putFile(`${folderPath}/${name}`, new Blob([content]));
  }
}

/**
 * Maximum size of an unpacked archive in bytes. Without a limit, even a small archive could fill a phone's memory when
 * it's unpacked. The largest archive that we offer is a soundfont.
 */
const maxUnpackedSize = 256 * 2 ** 20;

/**
 * Unpacks an archive. Rejects it if it's too big or would write outside the folder. If unpacking fails, removes the
 * folder, unless it existed before.
 */
async function unzipFile(archivePath: string, folderPath: string): Promise<void> {
  const { unzip, unzipSync } = await import('fflate');
  const bytes = new Uint8Array(await (await getFile(archivePath)).arrayBuffer());
  // Add up the sizes that the entries declare. An unpacked entry can't be larger than that.
  let totalSize = 0;
  const addEntrySize = (entry: UnzipFileInfo) => {
    totalSize += Math.max(entry.size, entry.originalSize);
    return false;
  };
  unzipSync(bytes, { filter: addEntrySize });
  if (totalSize > maxUnpackedSize) throw new Error('The archive was refused: it is too big');

  const entries = await new Promise<Unzipped>((resolve, reject) =>
    unzip(bytes, (error, unpacked) => (error ? reject(error) : resolve(unpacked))),
  );
  const invalidPath = Object.keys(entries).find(leavesFolder);
  if (invalidPath) throw new Error(`The archive was refused: "${invalidPath}" would leave the folder`);

  const isNewFolder = !(await exists(folderPath));
  try {
    await writeEntries(entries, folderPath);
  } catch (error) {
    if (isNewFolder) await removeEntry(folderPath);
    throw error;
  }
}

/** Fetches a file that ships with the app. Always uses GET, because the service worker doesn't support HEAD. */
const fetchAsset = (name: string) => fetch(`/assets/${name}`);

/**
 * Asks the browser to keep files. Rejects if a reload would lose the file at `path` or, without a path, new files. Call it
 * before reporting a file as saved.
 */
async function ensurePersistence(path?: string) {
  // This flag only exists in browsers. In Node, files are always in memory.
  if (!globalThis.isSecureContext) return;
  const lossReason = await reopenDiskIfFailed(path);
  if (lossReason) throw new NotStoredError(lossReason);
  // Without this, the browser may delete files when space is short. Don't wait for the result, because some browsers
  // ask the user first.
  navigator.storage?.persist?.().catch(() => {});
}

/** Files on the device. Paths may begin with "file://". */
export const fileSystem = {
  paths: { ...devicePaths, fileProtectionKeys: {} },

  exists,
  readDirectory: listFolder,
  stat: getEntry,
  readFile,
  /** Returns a `File`, for callers that need its bytes. */
  open: getFile,
  hash: async (path: string, _algorithm: 'sha1') =>
    toHex(await crypto.subtle.digest('SHA-1', await (await getFile(path)).arrayBuffer())),
  existsAsset: (name: string) =>
    fetchAsset(name)
      .then((response) => response.blob().then(() => response.ok))
      .catch(() => false),
  /** Creates a URL that an image can load. Revoke it afterwards, because it keeps the file in memory. */
  url: async (path: string) => URL.createObjectURL(await getFile(path)),
  touch: touchFile,

  ...createRecordedInterface('fileSystem', {
    createDirectory: makeFolder,
    writeFile: (path: string, content: string | Bytes | Blob, _encoding?: 'utf8') => putFile(path, new Blob([content])),
    copyFile,
    moveFile,
    delete: removeEntry,
    deleteOlder: removeFilesOlderThan,
    unzipFile,
    ensurePersistence,
    async copyAsset(name: string, to: string) {
      const response = await fetchAsset(name);
      if (!response.ok) throw new Error(`The app has no file "${name}"`);
      const content = await response.blob();
      // Keep an equal copy. On a full disk, a failed write makes all files unreadable.
      const existingEntry = await getEntry(to).catch(() => undefined);
      if (existingEntry?.size !== content.size) await putFile(to, content);
    },
    stopDownload,
  }),
  downloadFile: createRecordedMethod('fileSystem.downloadFile', downloadFile),
};

/** Gives tests access to the files. */
export const fileTestControls = {
  put: (path: string, content: string | Bytes) => putFile(path, new Blob([content])),
  read: (path: string) => readFile(path),
  list: async (folder: string) => (await listFolder(folder)).map(({ name }) => name),
  async clearTemp() {
    for (const { path } of await listFolder(devicePaths.temporaryDirectory)) await removeEntry(path);
  },
};
