import type Hls from 'hls.js';

export interface Stream {
  /** Picks the level of that height; without one the connection decides. */
  setHeight: (height?: number) => void;
  close: () => void;
}

/** In ms: the time that a lost connection is given to come back. */
const patience = 3000;

/** For a stream that is about to open. Should this fail, the stream asks again. */
export const prepareStreaming = () => void import('hls.js').catch(() => {});

/** Feeds a video from an HLS playlist. The library loads with the first stream. */
export function openStream(video: HTMLVideoElement, uri: string, secondsAhead: number, onFailure: () => void): Stream {
  let hls: Hls | undefined;
  let wanted: number | undefined;
  let isClosed = false;
  let hasBegun = false;
  let wasRecovered = false;
  let outage: ReturnType<typeof setInterval> | undefined;

  function applyHeight() {
    if (!hls) return;
    // While nothing is loaded in the new height, a stream that was loaded to its end would jump there.
    video.playbackRate = 0;
    // Not `nextLevel`: once the end was reached, the stream would shrink to what is loaded.
    hls.currentLevel = hls.levels.findIndex(({ height }) => height === wanted);
  }

  /** Not before the page has heard of the stream, which a busy one does late: it then sends the video to its place. */
  function release() {
    if (hasBegun) video.playbackRate = video.defaultPlaybackRate;
  }

  function begin() {
    hasBegun = true;
    release();
  }

  function fail() {
    endOutage();
    if (!isClosed) onFailure();
  }

  /**
   * What is loaded plays on meanwhile, and the connection may come back unnoticed. The library alone would leave a
   * standing picture for half a minute, and without a network for ever.
   */
  function watchOutage() {
    outage ??= setInterval(() => {
      if (video.readyState < video.HAVE_FUTURE_DATA && !video.ended) fail();
      else if (hls && !hls.loadingEnabled) hls.startLoad(video.currentTime, true);
    }, patience);
  }

  function endOutage() {
    clearInterval(outage);
    outage = undefined;
  }

  async function open() {
    const { default: Player } = await import('hls.js');
    if (isClosed) return;
    if (!Player.isSupported()) {
      video.addEventListener('error', fail);
      video.src = uri;
      return;
    }
    hls = new Player({ maxBufferLength: secondsAhead, maxMaxBufferLength: secondsAhead });
    hls.on(Player.Events.MANIFEST_PARSED, applyHeight);
    hls.on(Player.Events.FRAG_BUFFERED, () => {
      release();
      endOutage();
    });
    hls.on(Player.Events.ERROR, (_event, { fatal, type }) => {
      if (type === Player.ErrorTypes.NETWORK_ERROR && hls?.levels.length) return watchOutage();
      if (!fatal) return;
      if (type !== Player.ErrorTypes.MEDIA_ERROR || wasRecovered) return fail();
      wasRecovered = true;
      hls?.recoverMediaError();
    });
    video.addEventListener('loadedmetadata', begin);
    hls.loadSource(uri);
    hls.attachMedia(video);
  }
  open().catch(fail);

  return {
    setHeight(height) {
      wanted = height;
      applyHeight();
    },
    close() {
      isClosed = true;
      endOutage();
      video.removeEventListener('error', fail);
      video.removeEventListener('loadedmetadata', begin);
      hls?.destroy();
      video.pause();
      video.removeAttribute('src');
      video.load();
    },
  };
}
