/** A recording that sounds in place of a part, in step with the score. */

import { fileSystem } from '../../storage/fileSystem';
import type { Stretch, Track } from '../sound/player';
import type { Sound } from '../sound/sound';

type Beginning = Pick<Stretch, 'from' | 'speed'>;

/** Where in the score each recording began, and how fast it was played. */
const beginnings = new Map<string, Beginning>();
export const rememberTakeStart = (path: string, beginning: Beginning) => void beginnings.set(path, beginning);

/** Seconds in which most of a piece's sound comes or goes: a wave that is cut in mid-swing ticks. */
const FADE = 0.001;

interface Piece {
  source: AudioBufferSourceNode;
  volume: GainNode;
}

/** Reads the file anew: another take lies under the same name. */
export async function openTrack({ context, output }: Sound, part: number, path: string): Promise<Track> {
  const buffer = await context.decodeAudioData(await (await fileSystem.open(path)).arrayBuffer());
  const recorded = beginnings.get(path) ?? { from: 0, speed: 1 };
  /** When each piece that still sounds, or will, is to end. */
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
