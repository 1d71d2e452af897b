import type { CallNotation } from './notationClient';
import type { Opening } from './opening';

/**
 * A layout can't be interrupted, and that of a long score takes seconds. So the first long score starts a `spare` worker,
 * which draws first pages while the `main` one is busy.
 */
export function withSpare(main: CallNotation, spare: CallNotation): CallNotation {
  let unanswered = 0;
  let [isLong, hasSpare] = [false, false];

  function startSpare() {
    hasSpare = true;
    spare('ready').catch(() => (hasSpare = false));
  }

  const callMain: CallNotation = async (name, ...args) => {
    // No sooner: its start would take time from the first page.
    if (name === 'layout' && isLong && !hasSpare) startSpare();
    unanswered++;
    const result = await main(name, ...args).finally(() => unanswered--);
    if (name === 'opening') isLong = !!(result as Opening | undefined)?.isLong;
    return result as never;
  };

  return (name, ...args) =>
    name === 'opening' && hasSpare && unanswered
      ? spare(name, ...args).catch(() => callMain(name, ...args))
      : callMain(name, ...args);
}
