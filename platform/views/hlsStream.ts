import type Hls from 'hls.js';

export interface Stream {
  /** Selects the quality with this height in px. Without a height, the quality depends on the connection. */
  setQuality: (height?: number) => void;
  close: () => void;
}

/** Interval in ms between attempts to load more after a lost connection. */
const retryInterval = 3000;

/** Preloads the streaming library. If that fails, it's loaded with the first stream. */
export const preloadStreamingLibrary = () => void import('hls.js').catch(() => {});

/** Loads an HLS stream into a video element. */
export function openStream(
  video: HTMLVideoElement,
  uri: string,
  maxBufferSeconds: number,
  onFailure: () => void,
): Stream {
  let player: Hls | undefined;
  let selectedQuality: number | undefined;
  let isClosed = false;
  let hasStarted = false;
  let hasTriedRecovery = false;
  let outageTimer: ReturnType<typeof setInterval> | undefined;

  function applyQuality() {
    if (!player) return;
    // Pause until the new quality has loaded. Otherwise, a video that is loaded up to its end would jump there.
    video.playbackRate = 0;
    // Don't set `nextLevel`: once the end has been reached, that would shorten the stream to its loaded part.
    player.currentLevel = player.levels.findIndex(({ height }) => height === selectedQuality);
  }

  /** Resumes playback, unless the video still waits for "loadedmetadata" to seek to its start position. */
  function resumePlayback() {
    if (hasStarted) video.playbackRate = video.defaultPlaybackRate;
  }

  function startPlayback() {
    hasStarted = true;
    resumePlayback();
  }

  function handleFailure() {
    stopOutageTimer();
    if (!isClosed) onFailure();
  }

  /**
   * Handles a lost connection: tries to load more while the loaded part plays, and calls `onFailure` if that part ends
   * first. By itself, the library would freeze the picture for half a minute, or forever if there is no network.
   */
  function handleOutage() {
    outageTimer ??= setInterval(() => {
      if (video.readyState < video.HAVE_FUTURE_DATA && !video.ended) handleFailure();
      else if (player && !player.loadingEnabled) player.startLoad(video.currentTime, true);
    }, retryInterval);
  }

  function stopOutageTimer() {
    clearInterval(outageTimer);
    outageTimer = undefined;
  }

  async function openPlayer() {
    const { default: Player } = await import('hls.js');
    if (isClosed) return;
    if (!Player.isSupported()) {
      video.addEventListener('error', handleFailure);
      video.src = uri;
      return;
    }
    player = new Player({ maxBufferLength: maxBufferSeconds, maxMaxBufferLength: maxBufferSeconds });
    player.on(Player.Events.MANIFEST_PARSED, applyQuality);
    player.on(Player.Events.FRAG_BUFFERED, () => {
      resumePlayback();
      stopOutageTimer();
    });
    player.on(Player.Events.ERROR, (_event, { fatal, type }) => {
      if (type === Player.ErrorTypes.NETWORK_ERROR && player?.levels.length) return handleOutage();
      if (!fatal) return;
      // Without any level, the browser can't play the stream at all.
      if (type !== Player.ErrorTypes.MEDIA_ERROR || hasTriedRecovery || !player?.levels.length) return handleFailure();
      hasTriedRecovery = true;
      player.recoverMediaError();
    });
    video.addEventListener('loadedmetadata', startPlayback);
    player.loadSource(uri);
    player.attachMedia(video);
  }
  openPlayer().catch(handleFailure);

  return {
    setQuality(height) {
      selectedQuality = height;
      applyQuality();
    },
    close() {
      isClosed = true;
      stopOutageTimer();
      video.removeEventListener('error', handleFailure);
      video.removeEventListener('loadedmetadata', startPlayback);
      player?.destroy();
      video.pause();
      video.removeAttribute('src');
      video.load();
    },
  };
}
