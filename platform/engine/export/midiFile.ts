/** Standard MIDI files: the one that Verovio makes is read, the catalogue's are written. */

import { joinBytes } from '../score/scoreFile';
import type { ScoreInfo } from '../score/scoreInfo';
import { channelsOf } from '../sound/channels';
import type { Timeline } from '../sound/timeline';

interface MidiNote {
  quarter: number;
  length: number;
  pitch: number;
}

export interface MidiTempo {
  quarter: number;
  /** Microseconds per quarter. */
  perQuarter: number;
}

export function readMidi(bytes: Uint8Array): { tracks: MidiNote[][]; tempos: MidiTempo[] } {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length);
  const division = view.getUint16(12);
  const tracks: MidiNote[][] = [];
  const tempos: MidiTempo[] = [];
  let at = 14;

  function number(): number {
    let value = 0;
    let byte: number;
    do {
      byte = view.getUint8(at++);
      value = (value << 7) | (byte & 127);
    } while (byte & 128);
    return value;
  }

  function readTrack(end: number): MidiNote[] {
    const notes: MidiNote[] = [];
    const open = new Map<number, number[]>(); // pitch -> ticks at which it began
    let tick = 0;
    let status = 0;
    while (at < end) {
      tick += number();
      if (view.getUint8(at) & 128) status = view.getUint8(at++);
      const kind = status >> 4;
      if (status >= 0xf0) {
        const isTempo = status === 0xff && view.getUint8(at++) === 0x51;
        const length = number();
        if (isTempo) tempos.push({ quarter: tick / division, perQuarter: view.getUint32(at - 1) & 0xffffff });
        at += length;
        continue;
      }
      const pitch = view.getUint8(at++);
      const velocity = kind === 12 || kind === 13 ? 0 : view.getUint8(at++);
      if (kind === 9 && velocity) open.set(pitch, [...(open.get(pitch) ?? []), tick]);
      else if (kind === 8 || kind === 9) {
        const start = open.get(pitch)?.shift();
        if (start !== undefined) notes.push({ quarter: start / division, length: (tick - start) / division, pitch });
      }
    }
    return notes;
  }

  for (let left = view.getUint16(10); left > 0; left--) {
    const end = at + 8 + view.getUint32(at + 4);
    at += 8;
    tracks.push(readTrack(end));
    at = end;
  }
  return { tracks, tempos };
}

const DIVISION = 480;
const ticks = (quarter: number) => Math.round(quarter * DIVISION);

interface MidiEvent {
  tick: number;
  data: number[];
  /** Among events of one tick; notes end before others begin. */
  order?: number;
}

/** One track for the tempos and one for each part, with the score's dynamics as velocities. */
export function writeMidi(timeline: Timeline, info: ScoreInfo): Uint8Array<ArrayBuffer> {
  const tempos = timeline.tempos.map(({ quarter, perQuarter }) => ({
    tick: ticks(quarter),
    data: [0xff, 0x51, 3, (perQuarter >> 16) & 255, (perQuarter >> 8) & 255, perQuarter & 255],
  }));
  const channels = channelsOf(info.parts);
  const parts = info.parts.map((part, id) => {
    const channel = channels[id]! % 16;
    const notes = timeline.notes
      .filter((note) => note.part === id)
      .flatMap((note) => [
        { tick: ticks(note.quarter), order: 2, data: [0x90 | channel, note.pitch, note.velocity] },
        { tick: ticks(note.quarter + note.length), order: 1, data: [0x80 | channel, note.pitch, 0] },
      ]);
    return track([name(part.partName), { tick: 0, data: [0xc0 | channel, part.program] }, ...notes]);
  });
  const head = [0x4d, 0x54, 0x68, 0x64, 0, 0, 0, 6, 0, 1, 0, parts.length + 1, DIVISION >> 8, DIVISION & 255];
  return joinBytes([head, track([name(info.title), ...tempos]), ...parts]);
}

function name(text: string): MidiEvent {
  const bytes = new TextEncoder().encode(text);
  return { tick: 0, data: [0xff, 3, ...variableLength(bytes.length), ...bytes] };
}

function track(events: MidiEvent[]): number[] {
  events.sort((a, b) => a.tick - b.tick || (a.order ?? 0) - (b.order ?? 0));
  let last = 0;
  const bytes = events.flatMap(({ tick, data }) => {
    const wait = variableLength(tick - last);
    last = tick;
    return [...wait, ...data];
  });
  bytes.push(0, 0xff, 0x2f, 0);
  const size = [24, 16, 8, 0].map((shift) => (bytes.length >> shift) & 255);
  return [0x4d, 0x54, 0x72, 0x6b, ...size, ...bytes];
}

function variableLength(value: number): number[] {
  const bytes = [value & 127];
  while ((value >>= 7)) bytes.unshift((value & 127) | 128);
  return bytes;
}
