/** The way through the bars: repeats, endings and jumps. Any part may carry the signs; they hold for all. */

import type { Score } from './score';
import { getSoundAttributes } from './writtenBars';
import { findAll, findChild, element, parseNumber, getChildText, type XmlElement } from './xml';

interface BarSigns {
  startsRepeat?: boolean;
  /** How often the bars up to here are played, where a repeat ends. */
  times?: number;
  /** A final bar line stands behind it. A file of several movements has one behind each. */
  isLast?: boolean;
  endingStart?: XmlElement;
  endingStop?: XmlElement;
  /** Attributes of its `<sound>` elements: segno, coda, dacapo, dalsegno, tocoda, fine. */
  jumps: Partial<Record<string, string>>;
}

/** Bars that are played only in some passes of a repeat. */
export interface Ending {
  first: number;
  last: number;
  passes: number[];
  /** As it is written under the bracket, if that isn't the numbers. */
  label: string;
  /** Its bracket has a hook at the end. */
  isClosed: boolean;
  /** It and its alternatives. */
  group: Ending[];
}

/** A file of some kilobytes could else ask for days of music. */
const MOST_BARS = 30_000;

function signsOf({ parts, barLengths }: Score): BarSigns[] {
  const signs = barLengths.map((): BarSigns => ({ jumps: {} }));
  for (const { bars } of parts) {
    bars.forEach(({ source, marks }, i) => {
      for (const mark of marks) Object.assign(signs[i]!.jumps, getSoundAttributes(mark));
      for (const barline of findAll(source, 'barline')) {
        // A bar line belongs to two bars, and may be written in either.
        const { location } = barline.attributes;
        const [before = { jumps: {} }, behind = { jumps: {} }]: (BarSigns | undefined)[] =
          location === 'left' ? [signs[i - 1], signs[i]] : [signs[i], signs[location === 'right' ? i + 1 : i]];
        const [repeat, ending] = [findChild(barline, 'repeat')?.attributes, findChild(barline, 'ending')];
        if (repeat?.['direction'] === 'forward') behind.startsRepeat = true;
        if (repeat?.['direction'] === 'backward') before.times ??= Math.max(2, parseNumber(repeat['times']) ?? 2);
        else if (getChildText(barline, 'bar-style') === 'light-heavy') before.isLast = true;
        if (ending?.attributes['type'] === 'start') signs[i]!.endingStart ??= ending;
        else if (ending) before.endingStop ??= ending;
      }
    });
  }
  return signs;
}

/** Files number their endings loosely and often leave them open; where they stand tells more. */
export function endingsOf(score: Score, signs = signsOf(score)): Ending[] {
  // The start of a first ending may be missing: then it is the bar with the repeat sign.
  let isOpen = false;
  const starts = signs.flatMap(({ endingStart, endingStop, times }, i) => {
    const isStart = !!endingStart || (!isOpen && !!endingStop && !!times && !!signs[i + 1]?.endingStart);
    isOpen = (isOpen || isStart) && !times && !endingStop;
    return isStart ? i : [];
  });
  const endings: Ending[] = [];
  starts.forEach((first, i) => {
    const { attributes, text } = signs[first]!.endingStart ?? element('ending');
    const stated = passesIn(attributes['number'] || text);
    const before = endings.at(-1);
    const isAlternative = before?.last === first - 1 && (!!signs[first - 1]!.times || stated.some((pass) => pass > 1));
    const group = isAlternative && !(before.group.length > 1 && stated.includes(1)) ? before.group : [];
    const taken = group.flatMap(({ passes }) => passes);
    const free = stated.filter((pass) => !taken.includes(pass));
    const last = lastBarOf(signs, first, starts[i + 1], !group.length);
    const ending = {
      first,
      last,
      passes: free.length ? free : [Math.max(0, ...taken) + 1],
      label: text.trim(),
      isClosed: !!signs[last]!.times || signs[last]!.endingStop?.attributes['type'] === 'stop',
      group,
    };
    group.push(ending);
    endings.push(ending);
  });
  return endings;
}

/** "1, 2" or "1.-3." */
const passesIn = (text: string) =>
  [...text.matchAll(/(\d\d?)(?:\.?\s*[-–]\s*(\d\d?))?/g)].flatMap(([, from, to = from]) =>
    Array.from({ length: Number(to) - Number(from) + 1 }, (_, i) => Number(from) + i).filter(Boolean),
  );

function lastBarOf(signs: BarSigns[], first: number, next: number | undefined, isFirst: boolean): number {
  const reach = signs.slice(first, next);
  const section = reach.findIndex(({ startsRepeat }, i) => i && startsRepeat);
  const bars = section < 0 ? reach : reach.slice(0, section);
  const [stop, repeat] = [bars.findIndex(({ endingStop }) => endingStop), bars.findIndex(({ times }) => times)];
  // A first ending goes up to its repeat sign, also where its bracket is drawn shorter.
  const leadsToNext = next !== undefined && first + repeat + 1 === next;
  if (repeat >= 0 && (isFirst ? stop < 0 || leadsToNext : stop < 0 && leadsToNext)) return first + repeat;
  return first + Math.max(0, stop);
}

/**
 * The indexes of the written bars as they are played. After a da capo or dal segno nothing is repeated. Four bars as an
 * example, which are played as 0 1 0 2 3 0 2:
 *
 *     bar     0 │ 1 (1. ending) :│ 2 (2. ending), Fine │ 3 D.C. al Fine
 *
 *     bar 0                   `start` 0, `pass` 1
 *     bar 1                   its ending is for pass 1, and another one is left: `goesBack` to `start`
 *     bar 0                   `pass` 2
 *     bar 1 is skipped        pass 2 has the other ending (`isChoice`)
 *     bar 2                   the last ending leads on, and a Fine counts only after a jump
 *     bar 3                   a jump to the beginning: `target` 0, `jumpedFrom` 3
 *     bar 0
 *     bar 1 is skipped        on the way from a jump only the last ending is played (`isReturn`)
 *     bar 2                   the Fine leads behind the jump (`target` 4), where this score ends
 */
export function getPlayingOrder(score: Score): number[] {
  const signs = signsOf(score);
  const endingAt = endingsByBar(signs, endingsOf(score, signs));
  const order: number[] = [];
  let [start, pass, jumpedFrom] = [0, 1, -1];
  for (let i = 0; i < signs.length;) {
    const { startsRepeat, times } = signs[i]!;
    const ending = endingAt.get(i);
    // A repeat whose start isn't marked begins where the last one or the last movement ended.
    const { times: hasRepeat, isLast } = signs[i - 1] ?? {};
    const isBehindEnd = !!hasRepeat || isLast || (endingAt.get(i - 1)?.first ?? -1) > start;
    const isAmongEndings = ending && i !== ending.group[0]!.first;
    if (i > start && !isAmongEndings && (startsRepeat || isBehindEnd)) [start, pass] = [i, 1];

    const isReturn = (ending?.group[0]!.first ?? i) <= jumpedFrom;
    const isChoice = ending?.first === i && !(isAmongEndings && i === start);
    if (isChoice && ending !== (isReturn ? ending.group.at(-1) : endingOf(pass, ending.group))) {
      i = ending.last + 1;
      continue;
    }
    // The last ending may begin the next repeat.
    if (startsRepeat && i > start && ending === ending?.group.at(-1)) [start, pass] = [i, 1];
    if (order.push(i) > MOST_BARS) throw new Error('more than a score can hold');

    const goesBack = !isReturn && (ending?.last === i ? isRepeatedFrom(ending, signs[i]!, pass) : pass < (times ?? 0));
    const target = goesBack ? undefined : jumpOf(signs, i, jumpedFrom);
    if (goesBack) [i, pass] = [start, pass + 1];
    else if (target === undefined) i++;
    else if (target <= i) [i, jumpedFrom] = [target, i];
    else [i, start, pass] = [target, target, 1];
  }
  return order;
}

/** A pass that no ending names takes the last one, or none where only the first is marked. */
const endingOf = (pass: number, group: Ending[]) =>
  group.find(({ passes }) => passes.includes(pass)) ?? (group.length > 1 ? group.at(-1) : undefined);

const jumpsBack = ({ jumps }: BarSigns) => jumps['dacapo'] === 'yes' || jumps['dalsegno'] !== undefined;

/** The way goes back until every ending has had its turn, also where a repeat sign is forgotten. */
function isRepeatedFrom(ending: Ending, signs: BarSigns, pass: number): boolean {
  const { group } = ending;
  if (group.length === 1) return !!signs.times;
  const isAnyLeft = group.some(({ passes }) => passes.some((other) => other > pass));
  return isAnyLeft && (!!signs.times || (ending !== group.at(-1) && !jumpsBack(signs)));
}

/** Endings of which the first doesn't lead back are mere brackets. */
function endingsByBar(signs: BarSigns[], endings: Ending[]): Map<number, Ending> {
  const leadsBack = ({ last, passes }: Ending) => passes.includes(1) && (signs[last]!.times ?? jumpsBack(signs[last]!));
  return new Map(
    endings
      .filter(({ group }) => leadsBack(group[0]!))
      .flatMap((ending) =>
        Array.from({ length: ending.last - ending.first + 1 }, (_, i) => [ending.first + i, ending]),
      ),
  );
}

/** Where it goes on behind a bar, if not with the next one. Coda and fine count only on the way from a jump. */
function jumpOf(signs: BarSigns[], bar: number, jumpedFrom: number): number | undefined {
  const { dacapo, dalsegno, tocoda, fine } = signs[bar]!.jumps;
  if (bar > jumpedFrom) {
    // Movements have signs of the same name: the last one is meant.
    if (dalsegno !== undefined) return barsWith(signs, 'segno', dalsegno, (i) => i <= bar).at(-1);
    return dacapo === 'yes' ? beginningFor(signs, bar) : undefined;
  }
  if (tocoda !== undefined) return barsWith(signs, 'coda', tocoda, (i) => i > jumpedFrom)[0] ?? jumpedFrom + 1;
  // What stands behind the jump is the next piece of the file.
  return fine === undefined ? undefined : jumpedFrom + 1;
}

/** The bars that a jump may lead to: those with a sign of that name, or else all that have the sign. */
function barsWith(signs: BarSigns[], sign: string, name: string, isOnItsSide: (i: number) => boolean): number[] {
  const marked = signs.flatMap(({ jumps }, i) => (jumps[sign] !== undefined && isOnItsSide(i) ? i : []));
  const named = marked.filter((i) => signs[i]!.jumps[sign] === name);
  return named.length ? named : marked;
}

/** A da capo leads to the beginning of the movement in which it leaves the way again. */
function beginningFor(signs: BarSigns[], bar: number): number {
  const exit = signs.findLastIndex(({ jumps: { fine, tocoda } }, i) => i <= bar && (fine ?? tocoda) !== undefined);
  return signs.findLastIndex(({ isLast }, i) => i < exit && isLast) + 1;
}
