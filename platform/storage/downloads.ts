import { createNetworkError } from '../device/http';
import { isWebPage } from '../device/isWebPage';
import { waitWhilePageUnloads } from '../device/pageUnload';
import { readResponseBody } from '../device/readResponseBody';
import { createStallTimeout } from '../device/stallTimeout';
import { AppState } from '../reactNative/appState';
import { putFile } from './fileTree';

export interface DownloadOptions {
  fromUrl: string;
  toFile: string;
  headers?: Record<string, string>;
  begin?: (start: {
    jobId: number;
    statusCode: number;
    contentLength: number;
    headers: Record<string, string>;
  }) => void;
  progress?: (progress: { jobId: number; contentLength: number; bytesWritten: number }) => void;
  /** Minimum time in ms between two calls of `progress`. Only the last call can come sooner. */
  progressInterval?: number;
  /** Time in ms without any data from the server after which the download is aborted. */
  connectionTimeout?: number;
}

export interface DownloadResult {
  jobId: number;
  statusCode: number;
  bytesWritten: number;
  path: string;
}

const activeDownloads = new Map<number, AbortController>();
let lastJobId = 0;

/** Aborts a download. Its promise then rejects, and no file is saved. */
export const stopDownload = (jobId: number) => activeDownloads.get(jobId)?.abort();

async function downloadOnce(options: DownloadOptions): Promise<DownloadResult> {
  const { fromUrl, toFile, headers, begin, progress, progressInterval = 0, connectionTimeout = 30_000 } = options;
  const jobId = ++lastJobId;
  const controller = new AbortController();
  const { signal } = controller;
  activeDownloads.set(jobId, controller);
  let hasStalled = false;
  const stallTimeout = createStallTimeout(connectionTimeout, () => {
    hasStalled = true;
    controller.abort();
  });

  try {
    const response = await fetch(fromUrl, { headers, signal });
    stallTimeout.restart();
    if (response.ok && isWebPage(response)) throw new TypeError('This is a web page');
    const contentLength = Number(response.headers.get('content-length') ?? -1);
    begin?.({ jobId, statusCode: response.status, contentLength, headers: Object.fromEntries(response.headers) });

    let bytesWritten = 0;
    let reportedAt = performance.now();
    const reportProgress = () => progress?.({ jobId, contentLength, bytesWritten });
    const bytes = await readResponseBody(response, (chunk) => {
      stallTimeout.restart();
      bytesWritten += chunk.byteLength;
      if (performance.now() - reportedAt < progressInterval) return;
      reportedAt = performance.now();
      reportProgress();
    });
    await putFile(toFile, new Blob([bytes]));
    reportProgress();
    return { jobId, statusCode: response.status, bytesWritten, path: toFile };
  } catch (error) {
    await waitWhilePageUnloads();
    // Unlike a download that the user stops, a stalled one has lost its connection.
    if (hasStalled) throw createNetworkError();
    throw signal.aborted || error instanceof TypeError ? createNetworkError(signal) : error;
  } finally {
    stallTimeout.end();
    activeDownloads.delete(jobId);
  }
}

/** Resolves as soon as the app is in the foreground. */
async function waitUntilActive() {
  while (AppState.currentState !== 'active')
    await new Promise<void>((resolve) => {
      const subscription = AppState.addEventListener('change', () => {
        subscription.remove();
        resolve();
      });
    });
}

/**
 * Saves a response as a file, even one with an error status. If the download breaks off, rejects and saves no file.
 * Phones cut the connections of an app in the background. In that case, starts again when the user returns.
 */
export async function downloadFile(options: DownloadOptions): Promise<DownloadResult> {
  let wasInBackground = AppState.currentState !== 'active';
  const subscription = AppState.addEventListener('change', () => (wasInBackground = true));
  try {
    return await downloadOnce(options);
  } catch (error) {
    const isConnectionLost = error instanceof TypeError;
    if (!isConnectionLost || !wasInBackground) throw error;
  } finally {
    subscription.remove();
  }
  await waitUntilActive();
  return downloadFile(options);
}
