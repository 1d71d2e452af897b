/** Thrown or returned if the browser can't store data, because its storage is full or blocked. */
export class NotStoredError extends Error {
  constructor(
    readonly reason: 'full' | 'blocked',
    cause?: unknown,
  ) {
    super(`This browser doesn’t store any data: ${reason}`, { cause });
  }
}
