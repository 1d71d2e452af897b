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
import { claimAudioFocus } from '../device/audioSession';
import { recordCall } from '../deviceHooks';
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
  /** Once a source, at its first frame. */
  onReadyForDisplay?: () => void;
  onProgress?: (progress: { currentTime: number; playableDuration: number }) => void;
  /** Once for each `seek`. */
  onSeek?: (seek: { currentTime: number }) => void;
  onEnd?: () => void;
  /** Against `paused`: by a headset, the lock screen, a call, or because the browser refuses to play. */
  onPlaybackStateChanged?: (state: { isPlaying: boolean }) => void;
  /** The stream is missing, or broke off and what was loaded has been played. */
  onError?: () => void;
  ref?: Ref<VideoHandle>;
}

const fill: CSSProperties = { width: '100%', height: '100%', objectFit: 'contain' };

/** In seconds. The last picture stands for so long; where the stream ends there is none. */
const lastPicture = 0.05;

/** Whoever sees the last picture is at the end. */
const getPosition = ({ currentTime, duration }: HTMLVideoElement) =>
  currentTime > duration - 2 * lastPicture ? duration : currentTime;

/** The end of what is loaded from the present position on. */
function getPlayableDuration({ buffered, currentTime }: HTMLVideoElement) {
  for (let range = 0; range < buffered.length; range++) {
    if (buffered.start(range) <= currentTime && currentTime <= buffered.end(range)) return buffered.end(range);
  }
  return currentTime;
}

/** A browser may refuse sound before the first press: then the picture plays, and the sound joins in with the press. */
async function play(video: HTMLVideoElement, tellRefusal: () => void) {
  // At the end a browser would start over.
  if (video.ended) return;
  try {
    await video.play();
  } catch (error) {
    if ((error as Error).name !== 'NotAllowedError') return;
    video.muted = true;
    const unmute = () => void (video.muted = false);
    window.addEventListener('pointerup', unmute, { once: true });
    window.addEventListener('keydown', unmute, { once: true });
    await video.play().catch(({ name }: Error) => name === 'NotAllowedError' && tellRefusal());
  }
}

/** A browser takes no seek before it knows the stream, and tells once of several. A phone tells of each. */
function createSeeks() {
  let open = 0;
  let target: number | undefined;

  function catchUp(video: HTMLVideoElement) {
    if (target === undefined || video.readyState < video.HAVE_METADATA) return;
    video.currentTime = Math.min(Math.max(target, 0), video.duration - lastPicture);
    target = undefined;
  }

  return {
    catchUp,
    isOpen: () => open > 0,
    begin(video: HTMLVideoElement, seconds: number) {
      open += 1;
      target = seconds;
      catchUp(video);
    },
    end(tell: () => void) {
      const ended = open;
      open = 0;
      for (let seek = 0; seek < ended; seek++) tell();
    },
  };
}

export function Video(props: VideoProps) {
  const { source, paused = false, rate = 1, selectedVideoTrack, bufferConfig, style, ref, ...events } = props;
  const { uri } = source;
  const element = useRef<HTMLVideoElement>(null);
  const stream = useRef<Stream>(undefined);
  const [seeks] = useState(createSeeks);
  const [ownChanges, countOwnChange] = useReducer((count: number) => count + 1, 0);
  const height = selectedVideoTrack?.value;
  const secondsAhead = (bufferConfig?.maxBufferMs ?? 24_000) / 1000;

  const fail = useEffectEvent(() => events.onError?.());
  useEffect(() => {
    if (!element.current) return undefined;
    const opened = openStream(element.current, uri, secondsAhead, () => fail());
    stream.current = opened;
    return opened.close;
  }, [uri, secondsAhead]);

  useEffect(() => stream.current?.setHeight(height), [height, uri]);

  const followPaused = useEffectEvent((video: HTMLVideoElement) => (paused ? video.pause() : playOn(video)));
  useEffect(() => {
    if (element.current) followPaused(element.current);
  }, [paused, uri, ownChanges]);

  useEffect(() => {
    const video = element.current;
    if (video) video.defaultPlaybackRate = video.playbackRate = rate;
  }, [rate]);

  useEffect(() => {
    const apply = (volume: number) => element.current && (element.current.volume = volume);
    apply(getVolume());
    return onVolumeChange(apply);
  }, []);

  useImperativeHandle(ref, () => ({
    seek(seconds) {
      recordCall('Video.seek', [seconds]);
      if (element.current) seeks.begin(element.current, seconds);
    },
  }));

  function playOn(video: HTMLVideoElement) {
    if (!paused && video.paused) void play(video, () => events.onPlaybackStateChanged?.({ isPlaying: false }));
  }

  function followOwnChange(video: HTMLVideoElement) {
    if (!video.paused) claimAudioFocus(video);
    if (video.ended || video.paused === paused) return;
    events.onPlaybackStateChanged?.({ isPlaying: !video.paused });
    // Whoever doesn't agree leaves `paused` as it is: it holds.
    countOwnChange();
  }

  function beginLoading(video: HTMLVideoElement) {
    events.onLoadStart?.();
    // A source that comes after the call to play cancels it in Safari.
    playOn(video);
  }

  function endSeeks(video: HTMLVideoElement) {
    seeks.end(() => events.onSeek?.({ currentTime: getPosition(video) }));
    // The browser stops at the end; a phone plays on from wherever it is moved to.
    playOn(video);
  }

  function reportProgress(video: HTMLVideoElement) {
    // On the way to another place the position is none that was played.
    if (seeks.isOpen()) return;
    events.onProgress?.({ currentTime: getPosition(video), playableDuration: getPlayableDuration(video) });
  }

  return (
    <View style={style}>
      <video
        ref={element}
        playsInline
        style={fill}
        onLoadStart={(event) => beginLoading(event.currentTarget)}
        onLoadedMetadata={(event) => seeks.catchUp(event.currentTarget)}
        onLoadedData={events.onReadyForDisplay}
        onTimeUpdate={(event) => reportProgress(event.currentTarget)}
        onProgress={(event) => reportProgress(event.currentTarget)}
        onSeeked={(event) => endSeeks(event.currentTarget)}
        onEnded={events.onEnd}
        onPlay={(event) => followOwnChange(event.currentTarget)}
        onPause={(event) => followOwnChange(event.currentTarget)}
      />
    </View>
  );
}
