/** Grades a take and creates its WAV file in a worker, because a long take needs several seconds. */

import { encodeWav } from '../export/wavFile';
import type { ExpectedNote } from './expectedChords';
import { type Grade, gradeTake, type Recording } from './grade';

export interface TakeToGrade {
  recording: Recording;
  notes: ExpectedNote[];
  clickTimes: number[];
}

/**
 * Messages from the worker: first the WAV file, which starts at the first beat, then the grade. The page stores the
 * file while the take is being graded.
 */
export type GraderMessage = { wav: Uint8Array<ArrayBuffer> } | { grade: Grade };

onmessage = ({ data: { recording, notes, clickTimes } }: MessageEvent<TakeToGrade>) => {
  const { samples, sampleRate, start } = recording;
  const wav = encodeWav({ sampleRate, channels: [samples.subarray(Math.round(start * sampleRate))] });
  postMessage({ wav } satisfies GraderMessage, { transfer: [wav.buffer] });
  postMessage({ grade: gradeTake(recording, notes, clickTimes) } satisfies GraderMessage);
};
