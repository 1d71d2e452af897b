import { useEffect, useEffectEvent, useImperativeHandle, useRef, type CSSProperties, type Ref } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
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
  /** The stream is missing, or broke off and what was loaded has been played. */
  onError?: () => void;
  ref?: Ref<VideoHandle>;
}

const fill: CSSProperties = { width: '100%', height: '100%', objectFit: 'contain' };

/** The end of what is loaded from the present position on. */
function getPlayableDuration({ buffered, currentTime }: HTMLVideoElement) {
  for (let range = 0; range < buffered.length; range++) {
    if (buffered.start(range) <= currentTime && currentTime <= buffered.end(range)) return buffered.end(range);
  }
  return currentTime;
}

/** A browser may refuse sound before the first press: then the picture plays, and the sound joins in with the press. */
async function play(video: HTMLVideoElement) {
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
    await video.play().catch(() => {});
  }
}

export function Video(props: VideoProps) {
  const { source, paused = false, rate = 1, selectedVideoTrack, bufferConfig, style, ref, ...events } = props;
  const { uri } = source;
  const element = useRef<HTMLVideoElement>(null);
  const stream = useRef<Stream>(undefined);
  /** Seeks that still owe their event, and the target of one that came before the stream was known. */
  const seeks = useRef<{ open: number; early?: number }>({ open: 0 });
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

  useEffect(() => {
    const video = element.current;
    if (!video) return;
    if (paused) video.pause();
    else void play(video);
  }, [paused, uri]);

  useEffect(() => {
    const video = element.current;
    if (video) video.defaultPlaybackRate = video.playbackRate = rate;
  }, [rate]);

  useEffect(() => {
    const apply = (volume: number) => element.current && (element.current.volume = volume);
    apply(getVolume());
    return onVolumeChange(apply);
  }, []);

  function moveTo(seconds: number) {
    const video = element.current;
    if (video) video.currentTime = Math.min(Math.max(seconds, 0), video.duration);
  }

  useImperativeHandle(ref, () => ({
    seek(seconds) {
      recordCall('Video.seek', [seconds]);
      seeks.current.open += 1;
      if (element.current && element.current.readyState >= HTMLMediaElement.HAVE_METADATA) moveTo(seconds);
      else seeks.current.early = seconds;
    },
  }));

  function startEarlySeek() {
    const { early } = seeks.current;
    seeks.current.early = undefined;
    if (early !== undefined) moveTo(early);
  }

  function endSeeks(video: HTMLVideoElement) {
    const { open } = seeks.current;
    seeks.current.open = 0;
    for (let seek = 0; seek < open; seek++) events.onSeek?.({ currentTime: video.currentTime });
    // The browser stops at the end; a phone plays on from wherever it is moved to.
    if (!paused && video.paused) void play(video);
  }

  function reportProgress(video: HTMLVideoElement) {
    // On the way to another place the position is none that was played.
    if (seeks.current.open) return;
    events.onProgress?.({ currentTime: video.currentTime, playableDuration: getPlayableDuration(video) });
  }

  return (
    <View style={style}>
      <video
        ref={element}
        playsInline
        style={fill}
        onLoadStart={events.onLoadStart}
        onLoadedMetadata={startEarlySeek}
        onLoadedData={events.onReadyForDisplay}
        onTimeUpdate={(event) => reportProgress(event.currentTarget)}
        onProgress={(event) => reportProgress(event.currentTarget)}
        onSeeked={(event) => endSeeks(event.currentTarget)}
        onEnded={events.onEnd}
      />
    </View>
  );
}
