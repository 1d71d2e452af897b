/**
 * Packs notes into an array of numbers to send them between threads. Copying a long score note by note would block the
 * page for 50 ms.
 */

import type { Timeline, TimelineNote } from './timeline';

export type PackedTimeline = Omit<Timeline, 'notes'> & { notes: Float64Array };

const fields = ['part', 'staff', 'pitch', 'velocity', 'quarter', 'length', 'sec', 'end', 'isOrnament'] as const;

export const packNotes = ({ notes, ...others }: Timeline): PackedTimeline => ({
  ...others,
  notes: Float64Array.from(notes.flatMap((note) => fields.map((field) => Number(note[field] ?? 0)))),
});

export function unpackNotes({ notes: values, ...others }: PackedTimeline): Timeline {
  const notes: TimelineNote[] = [];
  for (let at = 0; at < values.length; at += fields.length) {
    notes.push({
      part: values[at]!,
      staff: values[at + 1]!,
      pitch: values[at + 2]!,
      velocity: values[at + 3]!,
      quarter: values[at + 4]!,
      length: values[at + 5]!,
      sec: values[at + 6]!,
      end: values[at + 7]!,
      ...(values[at + 8] && { isOrnament: true }),
    });
  }
  return { ...others, notes };
}
