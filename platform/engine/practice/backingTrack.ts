/** Plays a recording in place of a part, in sync with the score. */

import { fileSystem } from '../../storage/fileSystem';
import type { Stretch, Track } from '../sound/player';
import type { Sound } from '../sound/sound';

type Beginning = Pick<Stretch, 'from' | 'speed'>;

/** Position in the score at which each recording starts, and its speed, by the path of the recording. */
const beginnings = new Map<string, Beginning>();
export const rememberTakeStart = (path: string, beginning: Beginning) => void beginnings.set(path, beginning);

/** Time constant for fading a recording in and out, in seconds. An abrupt start or end would be heard as a tick. */
const FADE = 0.001;

interface Piece {
  source: AudioBufferSourceNode;
  volume: GainNode;
}

/** Doesn't cache the file, because every new take overwrites it. */
export async function loadBackingTrack({ context, output }: Sound, part: number, path: string): Promise<Track> {
  const buffer = await context.decodeAudioData(await (await fileSystem.open(path)).arrayBuffer());
  const recorded = beginnings.get(path) ?? { from: 0, speed: 1 };
  /** End times of the pieces that are playing or scheduled. */
  const ends = new Map<Piece, number>();

  function endAt(time: number) {
    for (const [piece, end] of ends) {
      if (end <= time) continue;
      ends.set(piece, time);
      piece.volume.gain.cancelScheduledValues(time).setTargetAtTime(0, time, FADE);
      piece.source.stop(time + 10 * FADE);
    }
  }

  return {
    part,
    play({ start, from, speed }) {
      endAt(start);
      const rate = speed / recorded.speed;
      const offset = (from - recorded.from) / recorded.speed;
      const begin = start + Math.max(0, -offset) / rate;
      const source = new AudioBufferSourceNode(context, { buffer, playbackRate: rate });
      const volume = new GainNode(context, { gain: 0 });
      volume.gain.setTargetAtTime(1, begin, FADE);
      source.connect(volume).connect(output);
      source.start(begin, Math.max(0, offset));
      const piece = { source, volume };
      source.onended = () => ends.delete(piece);
      ends.set(piece, Infinity);
    },
    stop: () => endAt(context.currentTime),
  };
}
