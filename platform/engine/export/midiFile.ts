import { joinBytes } from '../score/scoreFile';
import { getMeterAt, type ScoreInfo } from '../score/scoreInfo';
import type { Timeline } from '../sound/timeline';
import { assignMidiChannels } from './midiChannels';

const QUARTER_TICKS = 480;
const toTicks = (quarter: number) => Math.round(quarter * QUARTER_TICKS);

interface MidiEvent {
  tick: number;
  data: number[];
  /** Order among the events of a tick, so that notes end before others start. */
  order?: number;
}

/** Creates one track for tempos and signatures, and one for each part. Velocities follow the score's dynamics. */
export function encodeMidi(timeline: Timeline, info: ScoreInfo): Uint8Array<ArrayBuffer> {
  const tempoEvents = timeline.tempos.map(({ quarter, microsPerQuarter }) => ({
    tick: toTicks(quarter),
    data: [0xff, 0x51, 3, (microsPerQuarter >> 16) & 255, (microsPerQuarter >> 8) & 255, microsPerQuarter & 255],
  }));
  const assignments = assignMidiChannels(info.parts);
  const partTracks = info.parts.map(({ partName, program }, id) => {
    const { port, channel, needsProgramChanges } = assignments[id]!;
    const programChange = [0xc0 | channel, program];
    const noteEvents = timeline.notes
      .filter((note) => note.part === id)
      .flatMap((note) => [
        ...(needsProgramChanges ? [{ tick: toTicks(note.quarter), order: 2, data: programChange }] : []),
        { tick: toTicks(note.quarter), order: 3, data: [0x90 | channel, note.pitch, note.velocity] },
        { tick: toTicks(note.quarter + note.length), order: 1, data: [0x80 | channel, note.pitch, 0] },
      ]);
    const setupEvents = [[0xff, 0x21, 1, port], programChange].map((data) => ({ tick: 0, data }));
    return encodeTrack([createNameEvent(partName), ...setupEvents, ...noteEvents]);
  });
  const fileHeader = [
    0x4d,
    0x54,
    0x68,
    0x64,
    0,
    0,
    0,
    6,
    0,
    1,
    0,
    partTracks.length + 1,
    QUARTER_TICKS >> 8,
    QUARTER_TICKS & 255,
  ];
  return joinBytes([
    fileHeader,
    encodeTrack([createNameEvent(info.title), ...createSignatureEvents(timeline, info), ...tempoEvents]),
    ...partTracks,
  ]);
}

/** Returns the first key and time signatures and every later change, in playing order. */
function createSignatureEvents({ bars, endQuarter }: Timeline, { keyChanges, meters }: ScoreInfo): MidiEvent[] {
  let [lastKeySignature, lastTimeSignature] = ['', ''];
  return bars.flatMap(({ index, quarter }, i) => {
    const { key = 0, isMinor } = keyChanges.findLast(({ barIndex }) => barIndex <= index) ?? {};
    const keySignature = [0xff, 0x59, 2, key & 255, isMinor ? 1 : 0];
    const { beatType, beatLength } = getMeterAt(meters, index);
    const timeSignature = encodeTimeSignature((bars[i + 1]?.quarter ?? endQuarter) - quarter, beatType, beatLength);
    const changedSignatures = [
      ...(String(timeSignature) === lastTimeSignature ? [] : [timeSignature]),
      ...(String(keySignature) === lastKeySignature ? [] : [keySignature]),
    ];
    [lastKeySignature, lastTimeSignature] = [String(keySignature), String(timeSignature)];
    return changedSignatures.map((data) => ({ tick: toTicks(quarter), data }));
  });
}

/** Fits the signature to a bar's actual length, so that a pickup or a split bar doesn't shift later bar lines. */
function encodeTimeSignature(length: number, beatType: number, beatLength: number): number[] {
  let exponent = Math.round(Math.log2(beatType));
  while (exponent < 6 && (length * 2 ** exponent) % 4 > 0.01) exponent++;
  const beats = Math.round((length * 2 ** exponent) / 4);
  return [0xff, 0x58, 4, Math.min(255, Math.max(1, beats)), exponent, Math.round(24 * beatLength), 8];
}

/** Creates the event for a track's name. Replaces ♭ and ♯, because some players only read ASCII. */
function createNameEvent(text: string): MidiEvent {
  const bytes = new TextEncoder().encode(text.replaceAll('♭', 'b').replaceAll('♯', '#'));
  return { tick: 0, data: [0xff, 3, ...encodeVariableLength(bytes.length), ...bytes] };
}

function encodeTrack(events: MidiEvent[]): number[] {
  events.sort((a, b) => a.tick - b.tick || (a.order ?? 0) - (b.order ?? 0));
  let lastTick = 0;
  const bytes = events.flatMap(({ tick, data }) => {
    const deltaTime = encodeVariableLength(tick - lastTick);
    lastTick = tick;
    return [...deltaTime, ...data];
  });
  bytes.push(0, 0xff, 0x2f, 0);
  const sizeBytes = [24, 16, 8, 0].map((shift) => (bytes.length >> shift) & 255);
  return [0x4d, 0x54, 0x72, 0x6b, ...sizeBytes, ...bytes];
}

function encodeVariableLength(value: number): number[] {
  const bytes = [value & 127];
  while ((value >>= 7)) bytes.unshift((value & 127) | 128);
  return bytes;
}
