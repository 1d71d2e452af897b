/** What a phone has to know of who sounds. */

interface Sounding {
  pause(): void;
}

let last: Sounding | undefined;

/** One thing sounds at a time: whoever begins pauses what sounded before. */
export function claimAudioFocus(sounding: Sounding) {
  const before = last;
  last = sounding;
  if (before !== sounding) before?.pause();
}

type Use = 'playback' | 'play-and-record';
/** Only Safari has one so far. */
type Device = { audioSession?: { type: string } };

const uses: Use[] = [];
let usual = '';

/**
 * An iPhone's mute switch silences the music of a page that doesn't tell what it does. Other apps' music stops for one that
 * tells, so what comes back ends it.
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
