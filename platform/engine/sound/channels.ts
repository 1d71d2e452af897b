/** Which part of a score sounds on which channel of the synthesizer, and with what. */

import type { SpessaSynthProcessor } from 'spessasynth_core';
import type { ScorePart } from '../score/scoreInfo';

/** The metronome's channel. Its keys are drums by themselves. */
export const CLICK_CHANNEL = 9;

/** A channel for every part, so that each keeps its own instrument and volume. */
export const channelOf = (part: number) => (part < CLICK_CHANNEL ? part : part + 1);

/** What a part sounds with. */
export type PartSound = Pick<ScorePart, 'program' | 'drum'>;

export function setParts(synth: SpessaSynthProcessor, parts: readonly PartSound[]) {
  while (synth.midiChannels.length < channelOf(parts.length)) synth.createMIDIChannel();
  // Channels made behind the first 16 have no volume until then.
  synth.reset();
  parts.forEach(({ program, drum }, id) => {
    synth.midiChannels[channelOf(id)]!.setDrums(drum);
    synth.programChange(channelOf(id), drum ? 0 : program);
  });
}

/** The controller of a channel's volume. */
export const VOLUME = 7;
/** Its value for a volume from 0 to 1, and a note's velocity: the synthesizer squares both. */
export const volumeValue = (volume: number) => Math.round(127 * Math.sqrt(volume));
