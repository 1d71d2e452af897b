import type { VideoHandle } from '@platform';
import type { PlaybackEvents } from '@/modules/courses/lessonWatch';

/** A value that components subscribe to. */
function createObservable<Value extends object>(value: Value) {
  const listeners = new Set<() => void>();
  return {
    get: () => value,
    set(change: Partial<Value>) {
      value = { ...value, ...change };
      for (const listener of listeners) listener();
    },
    subscribe: (listener: () => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}

/** In ms: the time that a new video element is given before it is moved to its place. */
const reseekDelay = 100;

export type Playback = ReturnType<typeof createPlayback>;

/**
 * What a player knows and does, without anything that it draws. Video elements come and go, with each lesson, each
 * mode and each failure; `currentTime` outlives them and is where the next one begins.
 */
export function createPlayback(events: PlaybackEvents) {
  const state = createObservable({
    isLoading: true,
    /** Playback is wanted. */
    isPlaying: false,
    finished: false,
    fullScreen: false,
    showSettings: false,
    playingSpeed: 1,
    quality: 720,
  });
  /** Apart from the state: it changes all the time, and only the controls show it. */
  const position = createObservable({ currentTime: 0, playableDuration: 0 });

  let player: VideoHandle | null = null;
  let hasStarted = false;
  /** The user has asked for a place: after the end that plays again, which a change of mode must not. */
  let isUserSeek = false;
  let switching: { timer: ReturnType<typeof setTimeout>; wasPlaying: boolean } | undefined;

  const getTime = () => position.get().currentTime;

  function seek(seconds: number) {
    position.set({ currentTime: Math.max(0, seconds) });
    player?.seek(seconds);
  }

  function setCurrentSecond(seconds: number) {
    isUserSeek = true;
    seek(seconds);
  }

  function togglePlay() {
    const { finished, isPlaying } = state.get();
    if (finished) {
      setCurrentSecond(0);
      events.onPlay(0);
      return;
    }
    state.set({ isPlaying: !isPlaying });
    (isPlaying ? events.onPause : events.onPlay)(getTime());
  }

  /** Each mode has an element of its own, which takes over at the same second. */
  function setFullScreen(fullScreen: boolean) {
    const wasPlaying = state.get().isPlaying || !!switching?.wasPlaying;
    (fullScreen ? events.onFullScreenMode : events.onNormalMode)();
    state.set({ fullScreen, isPlaying: false, showSettings: false });
    clearTimeout(switching?.timer);
    const timer = setTimeout(() => {
      switching = undefined;
      seek(getTime());
      if (wasPlaying) state.set({ isPlaying: true });
    }, reseekDelay);
    switching = { timer, wasPlaying };
  }

  const element = {
    ref(handle: VideoHandle | null) {
      player = handle;
    },
    onLoadStart: () => state.set({ isLoading: true }),
    onReadyForDisplay() {
      state.set({ isLoading: false });
      events.onReadyForDisplay();
    },
    onProgress(progress: { currentTime: number; playableDuration: number }) {
      if (switching) return;
      position.set(progress);
      events.onProgress(progress.currentTime);
    },
    onSeek({ currentTime }: { currentTime: number }) {
      events.onSeek();
      position.set({ currentTime });
      if (state.get().finished && isUserSeek) state.set({ isPlaying: true, finished: false });
      isUserSeek = false;
    },
    onEnd() {
      if (state.get().finished) return;
      events.onEnd();
      state.set({ finished: true });
    },
    onPlaybackStateChanged({ isPlaying }: { isPlaying: boolean }) {
      if (isPlaying !== (state.get().isPlaying && !state.get().finished)) togglePlay();
    },
  };

  return {
    state,
    position,
    /** For the video element on screen. */
    element,
    togglePlay,
    setCurrentSecond,
    setFullScreen,
    rewindBack: (seconds: number) => setCurrentSecond(getTime() - seconds),
    rewindForward: (seconds: number, duration: number) => setCurrentSecond(Math.min(getTime() + seconds, duration)),
    start(at: number) {
      hasStarted = true;
      seek(at);
      state.set({ isPlaying: true });
    },
    changeLesson: () => position.set({ currentTime: 0, playableDuration: 0 }),
    /** An address has come: a new lesson's, the start lesson's when it is late, or the same again after a failure. */
    takeSource() {
      state.set({ isLoading: true });
      if (!hasStarted) return;
      if (getTime() > 0) seek(getTime());
      state.set({ isPlaying: true });
    },
    dispose: () => clearTimeout(switching?.timer),
  };
}
