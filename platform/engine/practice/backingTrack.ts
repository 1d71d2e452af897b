/** Plays a recording in place of a part, in sync with the score. */

import { fileSystem } from '../../storage/fileSystem';
import type { Track } from '../sound/player';
import type { Sound } from '../sound/sound';
import type { Segment } from '../sound/timeline';

interface TakeTiming extends Pick<Segment, 'fromSec' | 'speed'> {
  toSec: number;
}

/** Positions in the score at which each recording starts and ends, and its speed, by the path of the recording. */
const takeTimingByPath = new Map<string, TakeTiming>();
export const rememberTakeTiming = (path: string, takeTiming: TakeTiming) => void takeTimingByPath.set(path, takeTiming);

/** Time constant for fading a recording in and out, in seconds. An abrupt start or end would be heard as a tick. */
const FADE = 0.001;

interface Clip {
  source: AudioBufferSourceNode;
  gainNode: GainNode;
}

/** Doesn't cache the file, because every new take overwrites it. */
export async function loadBackingTrack({ context, output }: Sound, partIndex: number, path: string): Promise<Track> {
  const buffer = await context.decodeAudioData(await (await fileSystem.open(path)).arrayBuffer());
  const takeTiming = takeTimingByPath.get(path) ?? { fromSec: 0, toSec: Infinity, speed: 1 };
  /** End times of the clips that are playing or scheduled. */
  const endByClip = new Map<Clip, number>();

  function endClipsAt(time: number) {
    for (const [clip, end] of endByClip) {
      if (end <= time) continue;
      endByClip.set(clip, time);
      clip.gainNode.gain.cancelScheduledValues(time).setTargetAtTime(0, time, FADE);
      clip.source.stop(time + 10 * FADE);
    }
  }

  return {
    part: partIndex,
    span: [takeTiming.fromSec, takeTiming.toSec],
    play({ start, fromSec, speed }) {
      endClipsAt(start);
      const playbackRate = speed / takeTiming.speed;
      const offset = (fromSec - takeTiming.fromSec) / takeTiming.speed;
      const sourceStart = start + Math.max(0, -offset) / playbackRate;
      const source = new AudioBufferSourceNode(context, { buffer, playbackRate });
      const gainNode = new GainNode(context, { gain: 0 });
      gainNode.gain.setTargetAtTime(1, sourceStart, FADE);
      source.connect(gainNode).connect(output);
      source.start(sourceStart, Math.max(0, offset));
      const clip = { source, gainNode };
      source.onended = () => endByClip.delete(clip);
      endByClip.set(clip, Infinity);
    },
    stop: () => endClipsAt(context.currentTime),
  };
}
