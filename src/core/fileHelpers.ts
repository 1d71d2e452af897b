/** File operations. Only `copyFile` throws; most others report the error. Missing parent folders are created. */

import { createUUID, type DownloadOptions, type DownloadResult } from '@platform';
import { sendMessage } from '@/reporting';
import { fileSystem } from './fileSystem';

/** Creates an error that names the failed step. */
const createFailure = (step: string, error: unknown, details: object) =>
  new Error(step, { cause: JSON.stringify({ error: String(error), ...details }) });

/** Returns the extension without its dot, or an empty string. */
export const getFileExtension = (path?: unknown) =>
  typeof path === 'string' ? (/\.([^./]*)$/.exec(path)?.[1] ?? '') : '';

export const readDir = (folder: string) => fileSystem.readDirectory(folder).catch(() => undefined);

export const exists = async (path?: string | null) => (path ? fileSystem.exists(path) : undefined);

export const mkdir = (dirName: string) =>
  fileSystem.createDirectory(dirName).catch((error) => sendMessage('mkdir', error, { dirName }));

export const unlink = (filePath: string) =>
  fileSystem.delete(filePath).catch((error) => sendMessage('unlink', error, { filePath }));

export const copyFile = (filePath: string, destPath: string) =>
  fileSystem.copyFile(filePath.replace(/^file:\/\//, ''), destPath).catch((error) => {
    throw createFailure('copyFile', error, { filePath, destPath });
  });

/** Resolves to whether the file was moved. */
export async function moveFile(filepath: string, destPath: string) {
  try {
    await fileSystem.moveFile(filepath, destPath);
    return true;
  } catch (error) {
    sendMessage('moveFile', error, { filepath, destPath });
    return false;
  }
}

/** Saves the response even if it has an error status. Resolves to undefined if the download fails. */
export async function downloadFile(options: DownloadOptions): Promise<DownloadResult | undefined> {
  try {
    return await fileSystem.downloadFile(options);
  } catch (error) {
    sendMessage('downloadFile', error, { downloadFileOptions: options });
    return undefined;
  }
}

type FileDownloadResult = { type: 'success'; data: DownloadResult } | { type: 'error'; error: Error };

async function downloadAtomically({ toFile, ...options }: DownloadOptions): Promise<FileDownloadResult> {
  // The path is unique because another tab may be downloading the same file.
  const temporaryPath = `${fileSystem.paths.temporaryDirectory}/${createUUID()}`;
  try {
    if (!options.fromUrl) throw new Error('There is no address');
    const result = await fileSystem.downloadFile({ ...options, toFile: temporaryPath });
    if (result.statusCode !== 200) throw new Error(`Status ${result.statusCode}`);
    await fileSystem.moveFile(temporaryPath, toFile);
    return { type: 'success', data: result };
  } catch (error) {
    await fileSystem.delete(temporaryPath).catch(() => {});
    return {
      type: 'error',
      error: createFailure('downloadFile2', error, { downloadFileOptions: { toFile, ...options } }),
    };
  }
}

const pendingDownloads = new Map<string, Promise<FileDownloadResult>>();

/**
 * Downloads a file completely or not at all. If another call is already downloading the same file, waits for its
 * result. If that call fails, tries again, because the network may be back by then.
 */
export function downloadFile2(options: DownloadOptions): Promise<FileDownloadResult> {
  const { toFile } = options;
  const pendingDownload = pendingDownloads.get(toFile);
  if (pendingDownload)
    return pendingDownload.then((result) => (result.type === 'success' ? result : downloadFile2(options)));
  const download = downloadAtomically(options).finally(() => pendingDownloads.delete(toFile));
  pendingDownloads.set(toFile, download);
  return download;
}

export async function unzipArchive(sourceFile: string, targetFolder: string) {
  try {
    await fileSystem.unzipFile(sourceFile, targetFolder);
    return true;
  } catch (error) {
    sendMessage('unzipArchive', error, { sourceFile, targetFolder });
    return undefined;
  }
}
