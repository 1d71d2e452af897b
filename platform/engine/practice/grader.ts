import type { Grade } from './grade';
import type { TakeAnswer, TakeToGrade } from './take.worker';

/** The worker for one take. It is made when the take begins, so that its script is ready at the end. */
export class Grader {
  private readonly worker = new Worker(new URL('./take.worker.ts', import.meta.url), { type: 'module' });
  readonly wav = this.answer((answer) => ('wav' in answer ? answer.wav : undefined));
  readonly grade: Promise<Grade> = this.answer((answer) => ('grade' in answer ? answer.grade : undefined));

  /** Takes the samples away. */
  listenTo(take: TakeToGrade) {
    this.worker.postMessage(take, [take.recording.samples.buffer]);
  }

  close() {
    this.worker.terminate();
  }

  private answer<Value>(pick: (answer: TakeAnswer) => Value | undefined): Promise<Value> {
    const answered = new Promise<Value>((resolve, reject) => {
      this.worker.addEventListener('error', ({ message }) => reject(new Error(message)));
      this.worker.addEventListener('message', ({ data }: MessageEvent<TakeAnswer>) => {
        const value = pick(data);
        if (value) resolve(value);
      });
    });
    // The worker may fail long before anybody waits for it.
    answered.catch(() => {});
    return answered;
  }
}
