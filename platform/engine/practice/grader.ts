import type { Grade } from './grade';
import type { GraderMessage, TakeToGrade } from './take.worker';

/** The worker that grades a take. Create it when the take starts, so that its script has loaded when the take ends. */
export class Grader {
  private readonly worker = new Worker(new URL('./take.worker.ts', import.meta.url), { type: 'module' });
  readonly wav = this.waitForMessage((message) => ('wav' in message ? message.wav : undefined));
  readonly grade: Promise<Grade> = this.waitForMessage((message) => ('grade' in message ? message.grade : undefined));

  /** Starts grading. The samples are moved to the worker, so the caller can't use them afterwards. */
  start(take: TakeToGrade) {
    this.worker.postMessage(take, [take.recording.samples.buffer]);
  }

  close() {
    this.worker.terminate();
  }

  private waitForMessage<Value>(getValue: (message: GraderMessage) => Value | undefined): Promise<Value> {
    const resultPromise = new Promise<Value>((resolve, reject) => {
      this.worker.addEventListener('error', ({ message }) => reject(new Error(message)));
      this.worker.addEventListener('message', ({ data }: MessageEvent<GraderMessage>) => {
        const value = getValue(data);
        if (value) resolve(value);
      });
    });
    // Prevent an unhandled rejection if the worker fails before its result is awaited.
    resultPromise.catch(() => {});
    return resultPromise;
  }
}
