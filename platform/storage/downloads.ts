import { createNetworkError } from '../device/http';
import { waitWhilePageUnloads } from '../device/pageUnload';
import { readResponseBody } from '../device/readResponseBody';
import { createStallTimeout } from '../device/stallTimeout';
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

/** Saves a response as a file, even one with an error status. If the download breaks off, rejects and saves no file. */
export async function downloadFile(options: DownloadOptions): Promise<DownloadResult> {
  const { fromUrl, toFile, headers, begin, progress, progressInterval = 0, connectionTimeout = 30_000 } = options;
  const jobId = ++lastJobId;
  const controller = new AbortController();
  const { signal } = controller;
  activeDownloads.set(jobId, controller);
  const stallTimeout = createStallTimeout(connectionTimeout, () => controller.abort());

  try {
    const response = await fetch(fromUrl, { headers, signal });
    stallTimeout.restart();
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
    throw signal.aborted || error instanceof TypeError ? createNetworkError(signal) : error;
  } finally {
    stallTimeout.end();
    activeDownloads.delete(jobId);
  }
}
