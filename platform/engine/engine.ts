/** What all views of the engine share: notation in a worker, sound on the audio thread, and who listens to playback. */

import { createListeners } from '../listeners';
import { createNotationClient } from './drawing/notationClient';
import { withSpareWorker } from './drawing/spareNotation';
import type { PlaybackStatus } from './sound/player';
import { type Sound, startSound } from './sound/sound';
import type { TimelineNote } from './sound/timeline';

let starting: Promise<Sound | undefined> | undefined;

export const engine = {
  statuses: createListeners<[PlaybackStatus]>(),
  /** Seconds of the score at speed 1. */
  positions: createListeners<[number]>(),
  notes: createListeners<[TimelineNote[]]>(),

  /** Once started. */
  sound: undefined as Sound | undefined,

  notation: withSpareWorker(createNotationClient(), createNotationClient()),

  /** Gives nothing when the device has no sound: a score can be read without, and the next one tries again. */
  startSound(): Promise<Sound | undefined> {
    const { statuses, positions, notes } = engine;
    return (starting ??= startSound({ status: statuses.emit, position: positions.emit, notes: notes.emit }).then(
      (sound) => (engine.sound = sound),
      (error) => {
        starting = undefined;
        console.error('The score engine has no sound.', error);
        return undefined;
      },
    ));
  },

  /** Takes two seconds of other threads' time; a first score without it waits that long. */
  async warmUp() {
    await Promise.all([engine.notation('warmUp'), engine.startSound()]);
  },
};

/** For a score that is about to open: its notes come first. Of a failure that score tells. */
export const warmUpNotation = () => void engine.notation('warmUp').catch(() => {});
