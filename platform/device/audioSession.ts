/** Coordinates the sounds of the app with each other and with those of other apps. */

interface Sounding {
  pause(): void;
}

let last: Sounding | undefined;

/** Pauses the sound that was started before, so that only one plays at a time. */
export function pauseOtherSounds(sounding: Sounding) {
  const before = last;
  last = sounding;
  if (before !== sounding) before?.pause();
}

type Use = 'playback' | 'play-and-record';
/** Only Safari has an `audioSession` so far. */
type Device = { audioSession?: { type: string } };

const uses: Use[] = [];
let usual = '';

/**
 * Declares that the page plays or records sound. Otherwise, an iPhone's mute switch would silence the page. This
 * interrupts the music of other apps until the returned function is called, so call it as soon as the sound has ended.
 */
export function startAudioSession(use: Use): () => void {
  const { audioSession } = navigator as Device;
  if (!audioSession) return () => {};
  const tell = () => (audioSession.type = uses.find((other) => other === 'play-and-record') ?? uses[0] ?? usual);
  if (!uses.length) usual = audioSession.type;
  uses.push(use);
  tell();
  return () => {
    uses.splice(uses.indexOf(use), 1);
    tell();
  };
}
