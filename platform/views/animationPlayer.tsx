import { useEffect, useEffectEvent, useImperativeHandle, useRef, type Ref } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import type { AnimationItem } from 'lottie-web';

export interface AnimationPlayerHandle {
  play(): void;
}

interface AnimationPlayerProps {
  /** The file name of an animation that ships with the app, or the URL of any other animation. */
  source: { uri: string };
  autoPlay?: boolean;
  loop?: boolean;
  /** Called when the animation has ended or couldn't be loaded. The app may be waiting for this. */
  onFinish?: () => void;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<AnimationPlayerHandle>;
}

/** Extra time in ms for loading and slow playback. An animation counts as finished after its length plus this time. */
const extraTime = 2000;

const isMotionReduced = () => matchMedia('(prefers-reduced-motion: reduce)').matches;

const getPath = (uri: string) => (uri.includes('/') ? uri : `/assets/${uri}`);

const loadAnimation = (uri: string) =>
  Promise.all([
    import('lottie-web/build/player/lottie_light'),
    fetch(getPath(uri)).then((file): Promise<object> => file.json()),
  ]);

const preloadedAnimations = new Map<string, ReturnType<typeof loadAnimation>>();

/** Preloads an animation that is about to be shown, so that it can play at once. */
export function preloadAnimation(uri: string) {
  const animationPromise = loadAnimation(uri);
  preloadedAnimations.set(uri, animationPromise);
  // Ignore errors here: the player gets the same promise and handles them.
  animationPromise.catch(() => {});
}

/** Returns the preloaded animation, or loads it. Each player gets its own copy, because players change the data. */
function getAnimation(uri: string) {
  const animationPromise = preloadedAnimations.get(uri) ?? loadAnimation(uri);
  preloadedAnimations.delete(uri);
  return animationPromise;
}

function openAnimation(element: HTMLElement, uri: string, loop: boolean, onFinish: () => void) {
  let player: AnimationItem | undefined;
  let deadlineTimer: ReturnType<typeof setTimeout> | undefined;
  let shouldPlay = false;
  let isClosed = false;

  function finish() {
    if (!shouldPlay) return;
    shouldPlay = false;
    clearTimeout(deadlineTimer);
    onFinish();
  }

  /** Starts the animation. If it's still loading, this is called again afterwards, when the length is known. */
  function play() {
    shouldPlay = true;
    clearTimeout(deadlineTimer);
    const length = player?.isLoaded ? player.getDuration() * 1000 : 0;
    if (!loop) deadlineTimer = setTimeout(finish, length + extraTime);
    if (!player?.isLoaded) return;
    if (isMotionReduced()) {
      player.goToAndStop(player.totalFrames - 1, true);
      finish();
    } else {
      player.goToAndPlay(0);
    }
  }

  async function openPlayer() {
    const [{ default: lottie }, animationData] = await getAnimation(uri);
    if (isClosed) return;
    player = lottie.loadAnimation({ container: element, animationData, loop, autoplay: false });
    player.addEventListener('DOMLoaded', () => shouldPlay && play());
    player.addEventListener('complete', finish);
    player.addEventListener('error', finish);
  }
  openPlayer().catch(finish);

  return {
    play,
    close: () => {
      isClosed = true;
      clearTimeout(deadlineTimer);
      player?.destroy();
    },
  };
}

export function AnimationPlayer({
  source: { uri },
  autoPlay = false,
  loop = false,
  onFinish,
  style,
  ref,
}: AnimationPlayerProps) {
  const elementRef = useRef<HTMLDivElement>(null);
  const playRef = useRef(() => {});
  const handleFinish = useEffectEvent(() => onFinish?.());
  useImperativeHandle(ref, () => ({ play: () => playRef.current() }), []);

  useEffect(() => {
    if (!elementRef.current) return undefined;
    const animation = openAnimation(elementRef.current, uri, loop, handleFinish);
    playRef.current = animation.play;
    if (autoPlay) animation.play();
    return animation.close;
  }, [uri, loop, autoPlay]);

  return (
    <View style={style}>
      <div ref={elementRef} aria-hidden style={{ width: '100%', height: '100%' }} />
    </View>
  );
}
