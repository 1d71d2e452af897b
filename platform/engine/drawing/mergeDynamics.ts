/** Verovio prints dynamics of one place on top of each other, unless they are one mark. */

import { QUARTER_TOLERANCE, type WrittenBar, type WrittenMark } from '../score/writtenBars';
import { findAll, element, getChildNumber, withoutElements, type XmlElement } from '../score/xml';
import { type PlacedMark, getSignsInMark } from './markPositions';
import { replaceBarElements } from './replaceBarElements';

/** Bars whose notes have no dynamics of their own: they stand among the other marks. */
export const moveDynamicsToMarks = (bars: WrittenBar[]): WrittenBar[] =>
  bars.map((bar) => {
    const marked = bar.notes.filter(({ source }) => findAll(source, 'notations', 'dynamics').length);
    const plain = marked.map(({ source }) => withoutElements(source, ({ name }) => name === 'dynamics'));
    const marks = marked.flatMap(({ source, staff, quarter }) =>
      findAll(source, 'notations', 'dynamics').map((dynamics): WrittenMark => ({
        source: element('direction', [element('direction-type', [dynamics]), element('staff', staff + 1)], {
          placement: dynamics.attributes['placement'],
        }),
        quarter,
        divisions: bar.divisions,
      })),
    );
    const sources = new Map(marked.map(({ source }, i) => [source, plain[i]!]));
    return marks.length ? { ...replaceBarElements(sources)(bar), marks: [...bar.marks, ...marks] } : bar;
  });

/** Quarters. */
const CLOSE = 0.5;
/** Words that Verovio takes for dynamics. */
const SWELL = /^(de)?cresc|^dim/;

/** For the marks of a part. */
export function mergeDynamics(marks: PlacedMark[], bars: WrittenBar[]): PlacedMark[] {
  const places = new Map<string, PlacedMark[]>();
  const others = marks
    .toSorted((a, b) => a.quarter - b.quarter)
    .filter((mark) => {
      const place = placeOfDynamics(mark, bars[mark.bar]!);
      if (place) places.set(place, [...(places.get(place) ?? []), mark]);
      return !place;
    });
  return [...others, ...[...places.values()].map(join)];
}

/** Nothing for other marks. */
function placeOfDynamics({ source, bar, quarter }: PlacedMark, { notes }: WrittenBar): string | undefined {
  const signs = getSignsInMark(source);
  const isDynamic = signs.some(({ name }) => name === 'dynamics') || signs.every(isSwell);
  if (!signs.length || !isDynamic) return undefined;
  const side = source.attributes['placement'] === 'above' ? 'above' : 'below';
  // There is no room between a note and what stands just behind it.
  const notesBefore = notes.filter(
    (note) => note.quarter < quarter + QUARTER_TOLERANCE && note.quarter > quarter - CLOSE,
  );
  const place = notesBefore.length ? Math.max(...notesBefore.map((note) => note.quarter)) : quarter;
  return [bar, Math.round(place * 32), getChildNumber(source, 'staff') ?? 1, side].join(' ');
}

const isSwell = ({ name, text }: XmlElement) => name === 'words' && SWELL.test(text);

/** "p cresc.", whichever was written first, and once what is written twice. */
function join(marks: PlacedMark[]): PlacedMark {
  const [first] = marks as [PlacedMark];
  const signs = marks
    .flatMap(({ source }) => getSignsInMark(source))
    .sort((a, b) => Number(isSwell(a)) - Number(isSwell(b)));
  if (signs.length === 1) return first;
  const text = [...new Set(signs.map(textOfSign))].join(' ');
  const type = element('direction-type', [element('dynamics', [element('other-dynamics', text)])]);
  const rest = first.source.children.filter(({ name }) => name !== 'direction-type');
  return { ...first, source: { ...first.source, children: [type, ...rest] } };
}

const textOfSign = ({ text, children }: XmlElement) =>
  text.trim() || children.map((sign) => sign.text.trim() || sign.name).join('');
