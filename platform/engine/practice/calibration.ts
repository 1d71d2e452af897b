/** How late a note stands in a recording that was played together with what is heard. */

import { engine } from '../engine';
import { presetOutcomes } from '../engineControls';
import { ScoreSession } from '../scoreSession';
import { CLICK_CHANNEL, CLICK_KEYS } from '../sound/channels';
import { NoSoundError } from '../sound/noSound';
import { detectAttacks, delayBetween } from './attacks';
import { Microphone } from './microphone';

const CLICKS = { count: 8, first: 0.2, every: 0.4 };
/** Milliseconds; whoever waits for the start has to hear of that first. */
const SOONEST = 500;

let latency: number | undefined;
/** In milliseconds, as calibration told it. */
export const setLatency = (milliseconds: number) => void (latency = milliseconds / 1000);
/** In seconds; what the browser states as long as nothing has been measured. Not every browser states all. */
export const latencyOf = (context: AudioContext) => latency ?? context.baseLatency + (context.outputLatency || 0);

/** Resolves when the clicks have begun. The view tells what came of them. */
export async function calibrateLatency(): Promise<void> {
  const { sound } = engine;
  const session = ScoreSession.current;
  if (!sound) throw new NoSoundError('files');
  sound.player.pause();
  const tell = (milliseconds: number) =>
    session?.tell('onZeqCalibrationDone', { latency: Math.max(1, Math.round(milliseconds)) });
  if (presetOutcomes.calibration) {
    const { latency: found, after = SOONEST } = presetOutcomes.calibration;
    presetOutcomes.calibration = undefined;
    setTimeout(() => tell(found), after);
    return;
  }
  await sound.ready();
  if (session !== ScoreSession.current) return;
  const { context, synth } = sound;
  const microphone = await Microphone.open(context);
  if (session !== ScoreSession.current) return microphone.close();
  const start = context.currentTime + CLICKS.first;
  const clicks = Array.from({ length: CLICKS.count }, (_, i) => i * CLICKS.every);
  const click = { channel: CLICK_CHANNEL, pitch: CLICK_KEYS.strong, velocity: 127 };
  for (const at of clicks) synth.play({ ...click, start: start + at, end: start + at + 0.05 });
  const end = start + CLICKS.count * CLICKS.every;
  const timer = setTimeout(
    () => {
      microphone.close();
      const heard = detectAttacks(microphone.between(start, end), context.sampleRate);
      tell((delayBetween(clicks, heard) ?? latencyOf(context)) * 1000);
    },
    (end - context.currentTime) * 1000,
  );
  session?.onClose(() => {
    clearTimeout(timer);
    microphone.close();
    synth.silence();
  });
}
