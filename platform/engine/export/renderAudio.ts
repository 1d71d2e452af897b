/** A whole score as samples, many times faster than it sounds. */

import { SoundBankLoader, SpessaSynthProcessor } from 'spessasynth_core';
import type { ScoreInfo } from '../score/scoreInfo';
import { channelOf, setUpChannels, VOLUME_CONTROLLER, toMidiVolume } from '../sound/channels';
import type { Timeline } from '../sound/timeline';
import type { Audio } from './wavFile';

export interface RenderOptions {
  sampleRate?: number;
  /** Ids of the parts heard; all when absent. */
  parts?: number[];
  /** Seconds of the score; all when absent. */
  to?: number;
}

/** Samples between two looks at the events. */
const BLOCK = 64;
/** Seconds for the last notes to fade. */
const TAIL = 1.5;

/** Stereo. */
export async function renderAudio(
  timeline: Timeline,
  info: ScoreInfo,
  soundfont: ArrayBuffer,
  options: RenderOptions = {},
): Promise<Audio> {
  const { sampleRate = 44100, parts, to = timeline.duration } = options;
  const synth = new SpessaSynthProcessor(sampleRate, { eventsEnabled: false });
  await synth.processorInitialized;
  synth.soundBankManager.addSoundBank(SoundBankLoader.fromArrayBuffer(soundfont), 'main');
  setUpChannels(synth, info.parts);
  info.parts.forEach(({ volume }, id) =>
    synth.controllerChange(channelOf(id), VOLUME_CONTROLLER, toMidiVolume(volume / 100)),
  );

  const events = timeline.notes
    .filter((note) => note.sec < to && (!parts || parts.includes(note.part)))
    .flatMap(({ part, pitch, velocity, sec, end }) => [
      { sec, order: 1, play: () => synth.noteOn(channelOf(part), pitch, velocity) },
      { sec: end, order: 0, play: () => synth.noteOff(channelOf(part), pitch) },
    ])
    .sort((a, b) => a.sec - b.sec || a.order - b.order);

  const length = Math.ceil((to + TAIL) * sampleRate);
  const left = new Float32Array(length);
  const right = new Float32Array(length);
  let next = 0;
  for (let at = 0; at < length; at += BLOCK) {
    for (; events[next] && events[next]!.sec * sampleRate <= at; next++) events[next]!.play();
    synth.process(left, right, at, Math.min(BLOCK, length - at));
  }
  level([left, right]);
  return { sampleRate, channels: [left, right] };
}

/** Brings the loudest sample to 0.89, by at most a factor of 4. In place: a long piece takes hundreds of MB. */
function level(channels: Float32Array[]) {
  let peak = 0;
  for (const channel of channels) for (const value of channel) peak = Math.max(peak, Math.abs(value));
  const gain = peak > 0 ? Math.min(4, 0.89 / peak) : 1;
  for (const channel of channels) for (let i = 0; i < channel.length; i++) channel[i]! *= gain;
}
