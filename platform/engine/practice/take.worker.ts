/** Grades a take and makes its file, beside the page: a long one takes seconds. */

import { writeWav } from '../export/wavFile';
import { type Grade, gradeTake, type Recording, type WantedNote } from './grade';

export interface TakeToGrade {
  recording: Recording;
  notes: WantedNote[];
  clicks: number[];
}

/** First the file, which begins with the first beat: the page stores it while the grade is worked out. */
export type TakeAnswer = { wav: Uint8Array<ArrayBuffer> } | { grade: Grade };

onmessage = ({ data: { recording, notes, clicks } }: MessageEvent<TakeToGrade>) => {
  const { samples, sampleRate, start } = recording;
  const wav = writeWav({ sampleRate, channels: [samples.subarray(Math.round(start * sampleRate))] });
  postMessage({ wav } satisfies TakeAnswer, { transfer: [wav.buffer] });
  postMessage({ grade: gradeTake(recording, notes, clicks) } satisfies TakeAnswer);
};
