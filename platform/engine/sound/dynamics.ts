/** How loud a part is played: its dynamics and hairpins as MIDI velocities. */

import { drawnQuarter, NEAR, soundingQuarter, type WrittenBar } from '../score/writtenBars';
import { all } from '../score/xml';
import { firstFrom, lastAt } from '../sorted';

/** A loudness in force from a place on: quarters through the bars as they are written. */
interface Level {
  quarter: number;
  velocity: number;
}

const USUAL = 80;
const LEVELS: Partial<Record<string, number>> = {
  pppp: 20,
  ppp: 30,
  pp: 42,
  p: 54,
  mp: 68,
  mf: USUAL,
  f: 94,
  ff: 108,
  fff: 118,
  ffff: 126,
  fp: 54,
  sfp: 54,
};
/** These hold for the notes that they stand at. */
const ACCENTS: Partial<Record<string, number>> = {
  sf: 105,
  sfz: 108,
  sffz: 118,
  fz: 105,
  rf: 100,
  rfz: 100,
  fp: 94,
  sfp: 105,
};
/** What a hairpin changes when no new loudness stands at its end. */
const HAIRPIN = 14;

/** The velocity at a quarter of a written bar. */
export function dynamicsOf(bars: WrittenBar[], barLengths: number[]): (bar: number, quarter: number) => number {
  let sum = 0;
  const starts = barLengths.map((length) => (sum += length) - length);
  const signs = bars
    .flatMap(({ marks, notes }, i) => [
      ...marks.flatMap((mark) =>
        all(mark.source, 'direction-type')
          .flatMap(({ children }) => children)
          .map((sign) => {
            // Both ends of a hairpin may be written in one place: then it lasts as long as it is drawn.
            const drawn = sign.name === 'wedge' ? drawnQuarter(mark) : 0;
            return { sign, quarter: starts[i]! + Math.max(drawn, soundingQuarter(mark, barLengths[i]!)) };
          }),
      ),
      ...notes.flatMap(({ source, quarter }) =>
        all(source, 'notations', 'dynamics').map((sign) => ({ sign, quarter: starts[i]! + quarter })),
      ),
    ])
    .sort(byQuarter);
  const marked = (velocities: typeof LEVELS) =>
    signs.flatMap(({ sign, quarter }) => {
      const velocity = sign.name === 'dynamics' && velocities[sign.children[0]?.name ?? ''];
      return typeof velocity === 'number' ? { quarter, velocity } : [];
    });
  const levels = [{ quarter: -1, velocity: USUAL }, ...marked(LEVELS)];
  const accents = marked(ACCENTS);

  const hairpins: { quarter: number; end: number; from: number; to: number }[] = [];
  let open: { quarter: number; change: number } | undefined;
  for (const { sign, quarter } of signs.filter((each) => each.sign.name === 'wedge')) {
    const { type } = sign.attributes;
    if (type === 'crescendo' || type === 'diminuendo') open ??= { quarter, change: type === 'crescendo' ? 1 : -1 };
    if (type !== 'stop' || !open) continue;
    hairpins.push({ quarter: open.quarter, ...swell(levels, open.quarter, quarter, open.change) });
    open = undefined;
  }

  return (bar, inBar) => {
    const quarter = starts[bar]! + inBar;
    const accent = lastAt(accents, 'quarter', quarter);
    if (accent && Math.abs(accent.quarter - quarter) < NEAR) return accent.velocity;
    const hairpin = lastAt(hairpins, 'quarter', quarter);
    if (!hairpin || quarter < hairpin.quarter || quarter > hairpin.end - NEAR)
      return lastAt(levels, 'quarter', quarter)!.velocity;
    const way = (quarter - hairpin.quarter) / (hairpin.end - hairpin.quarter);
    return Math.round(hairpin.from + (hairpin.to - hairpin.from) * way);
  };
}

const byQuarter = (a: { quarter: number }, b: { quarter: number }) => a.quarter - b.quarter;

/** A hairpin leads to the loudness marked under it or at its end. Without one it sets its own among the `levels`. */
function swell(levels: Level[], start: number, end: number, direction: number) {
  const from = lastAt(levels, 'quarter', start)!.velocity;
  const place = firstFrom(levels, 'quarter', start + NEAR);
  const next = levels[place];
  if (next && next.quarter < end + NEAR) return { from, to: next.velocity, end: next.quarter };
  // Many in a row would else end in silence, or beyond what a key can do.
  const to = Math.max(
    Math.min(from, LEVELS['pp']!),
    Math.min(Math.max(from, LEVELS['ff']!), from + direction * HAIRPIN),
  );
  levels.splice(place, 0, { quarter: end, velocity: to });
  return { from, to, end };
}
