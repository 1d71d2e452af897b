import type { Mark } from './practice/grade';

interface TakeOutcome {
  accuracy: number;
  rhythm: number;
  marks?: Mark[];
  /** Milliseconds from the end of the take until it is told. */
  after?: number;
}

interface CalibrationOutcome {
  latency: number;
  /** Milliseconds until it is told. */
  after?: number;
}

/** What a test has decided beforehand, without a microphone. Each holds once. */
export const presetOutcomes: { take?: TakeOutcome; calibration?: CalibrationOutcome } = {};

/** For tests. Apart from the engine, whose code only comes after the first screen. */
export const engineControls = {
  /** Reaches a place without waiting for it. */
  seek: async (sec: number) => (await import('./engine')).engine.sound?.player.seek(sec),
  take: (outcome: TakeOutcome) => void (presetOutcomes.take = outcome),
  calibration: (outcome: CalibrationOutcome) => void (presetOutcomes.calibration = outcome),
};
