/** Verovio prints dynamics of one place on top of each other, unless they are one mark. */

import type { WrittenBar, WrittenMark } from '../score/writtenBars';
import { all, element, numberOf, without, writeXml } from '../score/xml';
import { type PlacedMark, signsIn } from './markPlaces';
import { withSources } from './noteSources';

/** Bars whose notes have no dynamics of their own: they stand among the other marks. */
export const withDynamicsAsMarks = (bars: WrittenBar[]): WrittenBar[] =>
  bars.map((bar) => {
    const marked = bar.notes.filter(({ source }) => all(source, 'notations', 'dynamics').length);
    const plain = marked.map(({ source }) => without(source, ({ name }) => name === 'dynamics'));
    // Notes count their staves from 0 but the staff element counts from 1, so a dynamic on staff 0
    // becomes a direction for staff 1, at the quarter of its note.
    const marks = marked.flatMap(({ source, staff, quarter }) =>
      all(source, 'notations', 'dynamics').map((dynamics): WrittenMark => ({
        source: element('direction', [element('direction-type', [dynamics]), element('staff', staff + 1)], {
          placement: dynamics.attributes['placement'],
        }),
        quarter,
        divisions: bar.divisions,
      })),
    );
    const sources = new Map(marked.map((note, i) => [note, plain[i]!]));
    return marks.length ? { ...withSources(sources)(bar), marks: [...bar.marks, ...marks] } : bar;
  });

/** Words that Verovio takes for dynamics. */
const SWELL = /^(de)?cresc|^dim/;

/**
 * Joins the dynamics of each place into one mark. They move behind the other marks, in the order
 * in which their places first occur.
 */
export function joinedDynamics(marks: PlacedMark[]): PlacedMark[] {
  const places = new Map<string, PlacedMark[]>();
  const others = marks.filter((mark) => {
    const place = placeOfDynamics(mark);
    if (place) places.set(place, [...(places.get(place) ?? []), mark]);
    return !place;
  });
  return [...others, ...[...places.values()].map(join)];
}

/** Nothing for other marks. */
function placeOfDynamics({ source, bar, quarter }: PlacedMark): string | undefined {
  const signs = signsIn(source);
  const isDynamic = signs.every(({ name, text }) => name === 'dynamics' || (name === 'words' && SWELL.test(text)));
  // An empty list passes the check above, so marks without signs have to be ruled out here.
  if (!signs.length || !isDynamic) return undefined;
  const side = source.attributes['placement'] === 'above' ? 'above' : 'below';
  // Rounding to 1/32 of a quarter ignores tiny differences: quarters 1 and 1.01 both give 32.
  // Marks without a staff count as staff 1, and those not placed above count as below.
  return [bar, Math.round(quarter * 32), numberOf(source, 'staff') ?? 1, side].join(' ');
}

function join(marks: PlacedMark[]): PlacedMark {
  const [first] = marks as [PlacedMark];
  if (marks.length === 1) return first;
  const signs = marks.flatMap(({ source }) => signsIn(source));
  // The key leaves out the sign's own attributes, so a second "p" at another position counts as a
  // repeat. The later sign replaces the earlier one but keeps its turn.
  const different = new Map(signs.map((sign) => [writeXml({ ...sign, attributes: {} }), sign]));
  // "p cresc.", whichever was written first.
  const [levels, swells] = ['dynamics', 'words'].map((kind) =>
    [...different.values()].filter(({ name }) => name === kind),
  );
  const types = [...levels!, ...swells!].flatMap((sign, i) => (i ? [element('words', ' '), sign] : sign));
  // Everything else, such as the staff, comes from the first mark alone.
  const rest = first.source.children.filter(({ name }) => name !== 'direction-type');
  return {
    ...first,
    source: { ...first.source, children: [...types.map((sign) => element('direction-type', [sign])), ...rest] },
  };
}
