/** Why nothing would be heard: the device has no output that works, or the engine's own files didn't come. */
export class NoSoundError extends Error {
  constructor(readonly missing: 'output' | 'files') {
    super(`Nothing can sound without its ${missing}`);
  }
}
