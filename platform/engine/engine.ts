/** What all views of the engine share: the notation workers, the sound and the listeners for playback. */

import { isIosBrowser } from '../device/isIosBrowser';
import { createListeners } from '../listeners';
import { createNotationClient } from './drawing/notationClient';
import { combineNotationWorkers } from './drawing/spareNotation';
import type { PlaybackStatus } from './sound/player';
import { type Sound, setUpSound } from './sound/sound';
import type { TimelineNote } from './sound/timeline';

let soundPromise: Promise<Sound | undefined> | undefined;

export const engine = {
  statusListeners: createListeners<[PlaybackStatus]>(),
  /** Listeners for the playback position, in seconds of the score at speed 1. */
  positionListeners: createListeners<[number]>(),
  noteListeners: createListeners<[TimelineNote[]]>(),

  /** Undefined until `startSound()` has succeeded. */
  sound: undefined as Sound | undefined,

  notation: combineNotationWorkers(createNotationClient(), createNotationClient()),

  /** Resolves to undefined if the sound can't start. The score opens anyway, and the next score tries again. */
  startSound(): Promise<Sound | undefined> {
    const { statusListeners, positionListeners, noteListeners } = engine;
    return (soundPromise ??= setUpSound({
      onStatusChange: statusListeners.emit,
      onPositionChange: positionListeners.emit,
      onNotesChange: noteListeners.emit,
    }).then(
      (sound) => (engine.sound = sound),
      (error) => {
        soundPromise = undefined;
        console.error('The score engine has no sound.', error);
        return undefined;
      },
    ));
  },

  /** Prepares notation and sound, mostly on other threads. Without this, the first score opens two seconds later. */
  async warmUp() {
    // On iPhones and iPads, sound that starts before the first tap can be lost for good after a phone call.
    if (isIosBrowser()) window.addEventListener('click', () => void engine.startSound(), { capture: true, once: true });
    else void engine.startSound();
    await engine.notation('warmUp');
  },
};

/** Prepares only the notation, for a score that is about to open. Ignores errors, since that score tries again. */
export const warmUpNotation = () => void engine.notation('warmUp').catch(() => {});
