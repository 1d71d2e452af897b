import type { Mark } from './practice/grade';

interface TakeResult {
  accuracy: number;
  rhythm: number;
  marks?: Mark[];
  /** Delay in ms between the end of the take and the result. */
  after?: number;
}

interface CalibrationResult {
  latency: number;
  /** Delay in ms before the result is reported. */
  after?: number;
}

/** Results preset by a test, so that it needs no microphone. Each is used once. */
export const simulatedResults: { take?: TakeResult; calibration?: CalibrationResult } = {};

/** Controls for tests. In a file of their own, so that `testHooks.ts` doesn't load the engine at startup. */
export const engineTestControls = {
  /** Jumps to a position, so that a test needn't play the score up to there. */
  seek: async (sec: number) => (await import('./engine')).engine.sound?.player.seek(sec),
  take: (result: TakeResult) => void (simulatedResults.take = result),
  calibration: (result: CalibrationResult) => void (simulatedResults.calibration = result),
};
