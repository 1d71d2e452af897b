/** Coordinates the sounds of the app with each other and with those of other apps. */

interface Player {
  pause(): void;
}

let lastPlayer: Player | undefined;

/** Pauses the sound that was started before, so that only one plays at a time. */
export function pauseOtherSounds(player: Player) {
  const previousPlayer = lastPlayer;
  lastPlayer = player;
  if (previousPlayer !== player) previousPlayer?.pause();
}

type SessionType = 'playback' | 'play-and-record';
/** Only Safari has an `audioSession` so far. */
type SafariNavigator = { audioSession?: { type: string } };

const activeTypes: SessionType[] = [];
let defaultType = '';

/**
 * Declares that the page plays or records sound. Otherwise, an iPhone's mute switch would silence the page. This
 * interrupts the music of other apps until the returned function is called, so call it as soon as the sound has ended.
 */
export function startAudioSession(type: SessionType): () => void {
  const { audioSession } = navigator as SafariNavigator;
  if (!audioSession) return () => {};
  const updateType = () =>
    (audioSession.type =
      activeTypes.find((activeType) => activeType === 'play-and-record') ?? activeTypes[0] ?? defaultType);
  if (!activeTypes.length) defaultType = audioSession.type;
  activeTypes.push(type);
  updateType();
  return () => {
    activeTypes.splice(activeTypes.indexOf(type), 1);
    updateType();
  };
}
