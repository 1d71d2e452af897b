import type { default as Hls, RetryConfig } from 'hls.js';

export interface Stream {
  /** Picks the level of that height; without one the connection decides. */
  setHeight: (height?: number) => void;
  close: () => void;
}

/** Before a lost connection is tried again, in ms. */
const retryDelay = 2000;

/** The library's own patience would leave a standing picture for half a minute, and without a network for ever. */
const retries: RetryConfig = {
  maxNumRetry: 1,
  retryDelayMs: 500,
  maxRetryDelayMs: 500,
  shouldRetry: (_config, _count, _isTimeout, _response, wouldRetry) => wouldRetry && navigator.onLine,
};
const loadPolicy = {
  default: { maxTimeToFirstByteMs: 10_000, maxLoadTimeMs: 60_000, timeoutRetry: retries, errorRetry: retries },
};

/** Feeds a video from an HLS playlist. The library loads with the first stream. */
export function openStream(video: HTMLVideoElement, uri: string, secondsAhead: number, onFailure: () => void): Stream {
  let hls: Hls | undefined;
  let wanted: number | undefined;
  let isClosed = false;
  let wasRecovered = false;
  let retry: ReturnType<typeof setTimeout> | undefined;

  function applyHeight() {
    if (!hls) return;
    // While nothing is loaded in the new height, a stream that was loaded to its end would jump there.
    video.playbackRate = 0;
    // Not `nextLevel`: once the end was reached, the stream would shrink to what is loaded.
    hls.currentLevel = hls.levels.findIndex(({ height }) => height === wanted);
  }

  async function open() {
    const { default: Player } = await import('hls.js');
    if (isClosed) return;
    if (!Player.isSupported()) {
      video.addEventListener('error', fail);
      video.src = uri;
      return;
    }
    hls = new Player({
      maxBufferLength: secondsAhead,
      maxMaxBufferLength: secondsAhead,
      playlistLoadPolicy: loadPolicy,
      fragLoadPolicy: loadPolicy,
    });
    hls.on(Player.Events.MANIFEST_PARSED, applyHeight);
    hls.on(Player.Events.FRAG_BUFFERED, () => void (video.playbackRate = video.defaultPlaybackRate));
    hls.on(Player.Events.ERROR, (_event, { fatal, type }) => {
      if (!fatal) return;
      if (type === Player.ErrorTypes.MEDIA_ERROR && !wasRecovered) {
        wasRecovered = true;
        hls?.recoverMediaError();
      } else if (type === Player.ErrorTypes.NETWORK_ERROR && video.readyState >= video.HAVE_FUTURE_DATA) {
        retry = setTimeout(resume, retryDelay);
      } else fail();
    });
    hls.loadSource(uri);
    hls.attachMedia(video);
  }

  /** While there is something left to play, the connection may come back unnoticed. */
  function resume() {
    hls?.startLoad(video.currentTime, true);
  }

  function fail() {
    if (!isClosed) onFailure();
  }

  open().catch(fail);

  return {
    setHeight(height) {
      wanted = height;
      applyHeight();
    },
    close() {
      isClosed = true;
      clearTimeout(retry);
      video.removeEventListener('error', fail);
      hls?.destroy();
      video.pause();
      video.removeAttribute('src');
      video.load();
    },
  };
}
