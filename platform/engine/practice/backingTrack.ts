/** A recording that sounds in place of a part, in step with the score. */

import { fileSystem } from '../../storage/fileSystem';
import type { Stretch, Track } from '../sound/player';
import type { Sound } from '../sound/sound';

type Beginning = Pick<Stretch, 'from' | 'speed'>;

/** Where in the score each recording began, and how fast it was played. */
const beginnings = new Map<string, Beginning>();
export const rememberBeginning = (path: string, beginning: Beginning) => void beginnings.set(path, beginning);

/** Reads the file anew: another take lies under the same name. */
export async function openTrack({ context, output }: Sound, part: number, path: string): Promise<Track> {
  const buffer = await context.decodeAudioData(await (await fileSystem.open(path)).arrayBuffer());
  const recorded = beginnings.get(path) ?? { from: 0, speed: 1 };
  let source: AudioBufferSourceNode | undefined;
  return {
    part,
    play({ start, from, speed }) {
      source?.stop(start);
      const rate = speed / recorded.speed;
      const offset = (from - recorded.from) / recorded.speed;
      source = new AudioBufferSourceNode(context, { buffer, playbackRate: rate });
      source.connect(output);
      source.start(start + Math.max(0, -offset) / rate, Math.max(0, offset));
    },
    stop() {
      source?.stop();
      source = undefined;
    },
  };
}
