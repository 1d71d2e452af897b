import type Hls from 'hls.js';

export interface Stream {
  /** Picks the level of that height; without one the connection decides. */
  setHeight: (height?: number) => void;
  close: () => void;
}

/** Before a lost connection is tried again, in ms. */
const retryDelay = 5000;

/** Feeds a video from an HLS playlist. The library loads with the first stream. */
export function openStream(video: HTMLVideoElement, uri: string, secondsAhead: number): Stream {
  let hls: Hls | undefined;
  let wanted: number | undefined;
  let isClosed = false;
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
      video.src = uri;
      return;
    }
    hls = new Player({ maxBufferLength: secondsAhead, maxMaxBufferLength: secondsAhead });
    hls.on(Player.Events.MANIFEST_PARSED, applyHeight);
    hls.on(Player.Events.FRAG_BUFFERED, () => void (video.playbackRate = video.defaultPlaybackRate));
    hls.on(Player.Events.ERROR, (_event, { fatal, type }) => {
      if (fatal && type === Player.ErrorTypes.MEDIA_ERROR) hls?.recoverMediaError();
      if (fatal && type === Player.ErrorTypes.NETWORK_ERROR) retry = setTimeout(resume, retryDelay);
    });
    hls.loadSource(uri);
    hls.attachMedia(video);
  }

  /** After a lost connection the stream goes on where it broke off. */
  function resume() {
    clearTimeout(retry);
    if (hls?.levels.length) hls.startLoad();
    else hls?.loadSource(uri);
  }
  window.addEventListener('online', resume);
  void open();

  return {
    setHeight(height) {
      wanted = height;
      applyHeight();
    },
    close() {
      isClosed = true;
      clearTimeout(retry);
      window.removeEventListener('online', resume);
      hls?.destroy();
      video.pause();
      video.removeAttribute('src');
      video.load();
    },
  };
}
