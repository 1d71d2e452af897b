/** Grades a take and makes its file, beside the page: a long one takes seconds. */

import { writeWav } from '../export/wavFile';
import { type Grade, gradeTake, type Recording, type WantedNote } from './grade';

export interface TakeToGrade {
  recording: Recording;
  notes: WantedNote[];
  clicks: number[];
}

export interface GradedTake extends Grade {
  /** Begins with the first beat. */
  wav: Uint8Array<ArrayBuffer>;
}

onmessage = ({ data: { recording, notes, clicks } }: MessageEvent<TakeToGrade>) => {
  const { samples, sampleRate, start } = recording;
  const graded: GradedTake = {
    ...gradeTake(recording, notes, clicks),
    wav: writeWav({ sampleRate, channels: [samples.subarray(Math.round(start * sampleRate))] }),
  };
  postMessage(graded);
};
