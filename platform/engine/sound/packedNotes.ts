/**
 * Packs notes into an array of numbers to send them between threads. Copying a long score note by note would block the
 * page for 50 ms.
 */

import type { Timeline, TimelineNote } from './timeline';

export type PackedTimeline = Omit<Timeline, 'notes'> & { notes: Float64Array };

const fields = ['part', 'staff', 'pitch', 'velocity', 'quarter', 'length', 'sec', 'end', 'isOrnament'] as const;

export const packNotes = ({ notes, ...rest }: Timeline): PackedTimeline => ({
  ...rest,
  notes: Float64Array.from(notes.flatMap((note) => fields.map((field) => Number(note[field] ?? 0)))),
});

export function unpackNotes({ notes: values, ...rest }: PackedTimeline): Timeline {
  const notes: TimelineNote[] = [];
  for (let offset = 0; offset < values.length; offset += fields.length) {
    notes.push({
      part: values[offset]!,
      staff: values[offset + 1]!,
      pitch: values[offset + 2]!,
      velocity: values[offset + 3]!,
      quarter: values[offset + 4]!,
      length: values[offset + 5]!,
      sec: values[offset + 6]!,
      end: values[offset + 7]!,
      ...(values[offset + 8] && { isOrnament: true }),
    });
  }
  return { ...rest, notes };
}
