/** Renders a score to stereo audio, much faster than real time. */

import { SoundBankLoader, SpessaSynthProcessor } from 'spessasynth_core';
import type { ScoreInfo } from '../score/scoreInfo';
import { getPartChannel, setUpChannels, VOLUME_CONTROLLER, toMidiVolume } from '../sound/channels';
import type { Timeline } from '../sound/timeline';
import type { Audio } from './wavFile';

export interface RenderOptions {
  sampleRate?: number;
  /** Where to stop, in seconds of the score. By default at the end. */
  to?: number;
}

/** Number of samples that are rendered before the next check for due notes. */
const BLOCK_SIZE = 64;
/** Seconds added at the end, so that the last notes can fade out. */
const TAIL_SECONDS = 1.5;

export async function renderAudio(
  timeline: Timeline,
  info: ScoreInfo,
  soundfont: ArrayBuffer,
  options: RenderOptions = {},
): Promise<Audio> {
  const { sampleRate = 44100, to = timeline.duration } = options;
  const synth = new SpessaSynthProcessor(sampleRate, { eventsEnabled: false });
  await synth.processorInitialized;
  synth.soundBankManager.addSoundBank(SoundBankLoader.fromArrayBuffer(soundfont), 'main');
  setUpChannels(synth, info.parts);
  info.parts.forEach(({ volume }, id) =>
    synth.controllerChange(getPartChannel(id), VOLUME_CONTROLLER, toMidiVolume(volume / 100)),
  );

  const events = timeline.notes
    .filter((note) => note.sec < to)
    .flatMap(({ part, pitch, velocity, sec, end }) => [
      { sec, order: 1, play: () => synth.noteOn(getPartChannel(part), pitch, velocity) },
      { sec: end, order: 0, play: () => synth.noteOff(getPartChannel(part), pitch) },
    ])
    .sort((a, b) => a.sec - b.sec || a.order - b.order);

  const length = Math.ceil((to + TAIL_SECONDS) * sampleRate);
  const left = new Float32Array(length);
  const right = new Float32Array(length);
  let nextIndex = 0;
  for (let offset = 0; offset < length; offset += BLOCK_SIZE) {
    for (; events[nextIndex] && events[nextIndex]!.sec * sampleRate <= offset; nextIndex++) events[nextIndex]!.play();
    synth.process(left, right, offset, Math.min(BLOCK_SIZE, length - offset));
  }
  normalizeVolume([left, right]);
  return { sampleRate, channels: [left, right] };
}

/** Scales the audio to a peak of 0.89, by a factor of at most 4. Works in place: long scores take hundreds of MB. */
function normalizeVolume(channels: Float32Array[]) {
  let peak = 0;
  for (const channel of channels) for (const value of channel) peak = Math.max(peak, Math.abs(value));
  const gain = peak > 0 ? Math.min(4, 0.89 / peak) : 1;
  for (const channel of channels) for (let i = 0; i < channel.length; i++) channel[i]! *= gain;
}
