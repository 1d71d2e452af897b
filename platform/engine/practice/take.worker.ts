/** Grades a take and creates its WAV file in a worker, because a long take needs several seconds. */

import { encodeWav } from '../export/wavFile';
import { type Grade, gradeTake, type Recording, type WantedNote } from './grade';

export interface TakeToGrade {
  recording: Recording;
  notes: WantedNote[];
  clicks: number[];
}

/** The worker first sends the file, which starts at the first beat. The page stores it while the grade is computed. */
export type TakeAnswer = { wav: Uint8Array<ArrayBuffer> } | { grade: Grade };

onmessage = ({ data: { recording, notes, clicks } }: MessageEvent<TakeToGrade>) => {
  const { samples, sampleRate, start } = recording;
  const wav = encodeWav({ sampleRate, channels: [samples.subarray(Math.round(start * sampleRate))] });
  postMessage({ wav } satisfies TakeAnswer, { transfer: [wav.buffer] });
  postMessage({ grade: gradeTake(recording, notes, clicks) } satisfies TakeAnswer);
};
