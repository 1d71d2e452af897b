import {
  type CSSProperties,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useReducer,
  useRef,
  useState,
} from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { pauseOtherSounds } from '../device/audioSession';
import { recordDeviceCall } from '../deviceHooks';
import { openStream, type Stream } from './hlsStream';
import { getVolume, onVolumeChange } from './mediaVolume';

export interface VideoHandle {
  seek(seconds: number): void;
}

interface VideoProps {
  source: { uri: string };
  paused?: boolean;
  rate?: number;
  resizeMode?: 'contain';
  selectedVideoTrack?: { type: 'resolution'; value: number };
  bufferConfig?: {
    minBufferMs?: number;
    maxBufferMs?: number;
    bufferForPlaybackMs?: number;
    bufferForPlaybackAfterRebufferMs?: number;
  };
  style?: StyleProp<ViewStyle>;
  onLoadStart?: () => void;
  /** Called once per source, when its first frame has loaded. */
  onReadyForDisplay?: () => void;
  onProgress?: (progress: { currentTime: number; playableDuration: number }) => void;
  /** Called once for each call of `seek`. */
  onSeek?: (seek: { currentTime: number }) => void;
  onEnd?: () => void;
  /** Called when a headset, the lock screen, a phone call or the browser plays or pauses the video despite `paused`. */
  onPlaybackStateChanged?: (state: { isPlaying: boolean }) => void;
  /** Called if the stream can't be loaded, or if it breaks off and the loaded part has been played. */
  onError?: () => void;
  ref?: Ref<VideoHandle>;
}

const fillStyle: CSSProperties = { width: '100%', height: '100%', objectFit: 'contain' };

/** Duration of the last frame in seconds. Seeking to the very end would show no frame, so stop this much before it. */
const lastFrameDuration = 0.05;

/** Returns the position in seconds. The last frame counts as the end. */
const getPosition = ({ currentTime, duration }: HTMLVideoElement) =>
  currentTime > duration - 2 * lastFrameDuration ? duration : currentTime;

/** Returns the end of the loaded part that contains the current position, in seconds. */
function getPlayableDuration({ buffered, currentTime }: HTMLVideoElement) {
  for (let index = 0; index < buffered.length; index++) {
    if (buffered.start(index) <= currentTime && currentTime <= buffered.end(index)) return buffered.end(index);
  }
  return currentTime;
}

/** Plays a video. If the browser doesn't allow sound before the user's first press, the video is muted until then. */
async function play(video: HTMLVideoElement, onRejected: () => void) {
  // If the video has ended, `video.play` would start it again from the beginning.
  if (video.ended) return;
  try {
    await video.play();
  } catch (error) {
    if ((error as Error).name !== 'NotAllowedError') return;
    video.muted = true;
    const unmute = () => void (video.muted = false);
    window.addEventListener('pointerup', unmute, { once: true });
    window.addEventListener('keydown', unmute, { once: true });
    await video.play().catch(({ name }: Error) => name === 'NotAllowedError' && onRejected());
  }
}

/**
 * Delays seeks until the stream has loaded, and reports each of them, as on a phone. Browsers report several quick
 * seeks only once.
 */
function createSeekQueue() {
  let pendingCount = 0;
  let targetTime: number | undefined;

  function applyPendingSeek(video: HTMLVideoElement) {
    if (targetTime === undefined || video.readyState < video.HAVE_METADATA) return;
    video.currentTime = Math.min(Math.max(targetTime, 0), video.duration - lastFrameDuration);
    targetTime = undefined;
  }

  return {
    applyPendingSeek,
    isSeeking: () => pendingCount > 0,
    begin(video: HTMLVideoElement, seconds: number) {
      pendingCount += 1;
      targetTime = seconds;
      applyPendingSeek(video);
    },
    end(reportSeek: () => void) {
      const seekCount = pendingCount;
      pendingCount = 0;
      for (let seek = 0; seek < seekCount; seek++) reportSeek();
    },
  };
}

export function Video(props: VideoProps) {
  const { source, paused = false, rate = 1, selectedVideoTrack, bufferConfig, style, ref, ...events } = props;
  const { uri } = source;
  const elementRef = useRef<HTMLVideoElement>(null);
  const stream = useRef<Stream>(undefined);
  const [seekQueue] = useState(createSeekQueue);
  const [playbackChangeCount, countPlaybackChange] = useReducer((count: number) => count + 1, 0);
  const quality = selectedVideoTrack?.value;
  const maxBufferSeconds = (bufferConfig?.maxBufferMs ?? 24_000) / 1000;

  const handleError = useEffectEvent(() => events.onError?.());
  useEffect(() => {
    if (!elementRef.current) return undefined;
    const newStream = openStream(elementRef.current, uri, maxBufferSeconds, handleError);
    stream.current = newStream;
    return newStream.close;
  }, [uri, maxBufferSeconds]);

  useEffect(() => stream.current?.setQuality(quality), [quality, uri]);

  const playOrPause = useEffectEvent((video: HTMLVideoElement) => (paused ? video.pause() : playUnlessPaused(video)));
  useEffect(() => {
    if (elementRef.current) playOrPause(elementRef.current);
  }, [paused, uri, playbackChangeCount]);

  useEffect(() => {
    const video = elementRef.current;
    if (video) video.defaultPlaybackRate = video.playbackRate = rate;
  }, [rate]);

  useEffect(() => {
    const applyVolume = (volume: number) => elementRef.current && (elementRef.current.volume = volume);
    applyVolume(getVolume());
    return onVolumeChange(applyVolume);
  }, []);

  useImperativeHandle(ref, () => ({
    seek(seconds) {
      recordDeviceCall('Video.seek', [seconds]);
      if (elementRef.current) seekQueue.begin(elementRef.current, seconds);
    },
  }));

  function playUnlessPaused(video: HTMLVideoElement) {
    if (!paused && video.paused) void play(video, () => events.onPlaybackStateChanged?.({ isPlaying: false }));
  }

  function handlePlaybackChange(video: HTMLVideoElement) {
    if (!video.paused) pauseOtherSounds(video);
    if (video.ended || video.paused === paused) return;
    events.onPlaybackStateChanged?.({ isPlaying: !video.paused });
    // If the parent doesn't update `paused`, apply it again.
    countPlaybackChange();
  }

  function handleLoadStart(video: HTMLVideoElement) {
    events.onLoadStart?.();
    // Play again: in Safari, a new source cancels an earlier call of `play`.
    playUnlessPaused(video);
  }

  function endSeeks(video: HTMLVideoElement) {
    seekQueue.end(() => events.onSeek?.({ currentTime: getPosition(video) }));
    // When the user seeks back from the end, browsers stay paused, but phones go on playing.
    playUnlessPaused(video);
  }

  function reportProgress(video: HTMLVideoElement) {
    // During a seek, `currentTime` may already be the target, where nothing has been played yet.
    if (seekQueue.isSeeking()) return;
    events.onProgress?.({ currentTime: getPosition(video), playableDuration: getPlayableDuration(video) });
  }

  return (
    <View style={style}>
      <video
        ref={elementRef}
        playsInline
        style={fillStyle}
        onLoadStart={(event) => handleLoadStart(event.currentTarget)}
        onLoadedMetadata={(event) => seekQueue.applyPendingSeek(event.currentTarget)}
        onLoadedData={events.onReadyForDisplay}
        onTimeUpdate={(event) => reportProgress(event.currentTarget)}
        onProgress={(event) => reportProgress(event.currentTarget)}
        onSeeked={(event) => endSeeks(event.currentTarget)}
        onEnded={events.onEnd}
        onPlay={(event) => handlePlaybackChange(event.currentTarget)}
        onPause={(event) => handlePlaybackChange(event.currentTarget)}
      />
    </View>
  );
}
