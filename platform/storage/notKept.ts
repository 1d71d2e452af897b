/** The browser refuses to keep something: it has no room left, or was told to keep nothing. */
export class NotKeptError extends Error {
  constructor(
    readonly reason: 'full' | 'blocked',
    cause?: unknown,
  ) {
    super(`This browser keeps nothing: ${reason}`, { cause });
  }
}
