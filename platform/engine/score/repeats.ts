/** Finds the playing order of bars from repeats, endings and jumps. Signs in any part apply to all parts. */

import type { Score } from './score';
import { checkLimit } from './scoreLimits';
import { getSoundAttributes } from './writtenBars';
import { findAllAtPath, findChild, createXmlElement, parseNumber, getChildText, type XmlElement } from './xml';

interface BarSigns {
  startsRepeat?: boolean;
  /** How many times the repeat that ends with this bar is played. */
  playCount?: number;
  /** Whether a final bar line follows. A file with several movements has one after each. */
  endsMovement?: boolean;
  endingStart?: XmlElement;
  endingStop?: XmlElement;
  /** Attributes of the bar's `<sound>` elements, such as segno, coda, dacapo, dalsegno, tocoda and fine. */
  jumps: Partial<Record<string, string>>;
}

/** An ending (1., 2. and so on): bars that are only played in some passes of a repeat. */
export interface Ending {
  firstBarIndex: number;
  lastBarIndex: number;
  passes: number[];
  /** Text under the bracket, or "" if the file has none. */
  label: string;
  /** Whether the bracket has a hook at its end. */
  isClosed: boolean;
  /** All endings of the same repeat, including this one. */
  group: Ending[];
}

/** Maximum number of bars to play, repeats included. Without it, a small file could play for days. */
const MAX_BARS = 30_000;

function readBarSigns({ parts, barLengths }: Score): BarSigns[] {
  const signsByBar = barLengths.map((): BarSigns => ({ jumps: {} }));
  for (const { bars } of parts) {
    bars.forEach(({ element, marks }, i) => {
      for (const mark of marks) Object.assign(signsByBar[i]!.jumps, getSoundAttributes(mark));
      for (const barline of findAllAtPath(element, 'barline')) {
        // The bar line between two bars can be stored in either of them.
        const { location } = barline.attributes;
        const [signsBefore = { jumps: {} }, signsAfter = { jumps: {} }]: (BarSigns | undefined)[] =
          location === 'left'
            ? [signsByBar[i - 1], signsByBar[i]]
            : [signsByBar[i], signsByBar[location === 'right' ? i + 1 : i]];
        const [repeat, ending] = [findChild(barline, 'repeat')?.attributes, findChild(barline, 'ending')];
        if (repeat?.['direction'] === 'forward') signsAfter.startsRepeat = true;
        if (repeat?.['direction'] === 'backward')
          signsBefore.playCount ??= Math.max(2, parseNumber(repeat['times']) ?? 2);
        else if (getChildText(barline, 'bar-style') === 'light-heavy') signsBefore.endsMovement = true;
        if (ending?.attributes['type'] === 'start') signsByBar[i]!.endingStart ??= ending;
        else if (ending) signsBefore.endingStop ??= ending;
      }
    });
  }
  return signsByBar;
}

/** Finds the endings. Many files number them wrong or don't close them, so positions matter more than numbers. */
export function findEndings(score: Score, signsByBar = readBarSigns(score)): Ending[] {
  // If the start of a first ending isn't marked, assume that the ending is only the bar with the repeat sign.
  let isInEnding = false;
  const startIndexes = signsByBar.flatMap(({ endingStart, endingStop, playCount }, i) => {
    const isStart = !!endingStart || (!isInEnding && !!endingStop && !!playCount && !!signsByBar[i + 1]?.endingStart);
    isInEnding = (isInEnding || isStart) && !playCount && !endingStop;
    return isStart ? i : [];
  });
  const endings: Ending[] = [];
  startIndexes.forEach((firstBarIndex, i) => {
    const { attributes, text } = signsByBar[firstBarIndex]!.endingStart ?? createXmlElement('ending');
    const statedPasses = parsePasses(attributes['number'] || text);
    const previousEnding = endings.at(-1);
    const previousGroup = previousEnding?.lastBarIndex === firstBarIndex - 1 ? previousEnding.group : [];
    const isAfterRepeatSign = !!signsByBar[firstBarIndex - 1]?.playCount;
    const isForLaterPass = statedPasses.some((pass) => pass > 1);
    const isForNextRepeat = previousGroup.length > 1 && statedPasses.includes(1);
    const group = (isAfterRepeatSign || isForLaterPass) && !isForNextRepeat ? previousGroup : [];
    const usedPasses = group.flatMap(({ passes }) => passes);
    const unusedPasses = statedPasses.filter((pass) => !usedPasses.includes(pass));
    const lastBarIndex = findLastBarIndex(signsByBar, firstBarIndex, startIndexes[i + 1], !group.length);
    const { playCount, endingStop } = signsByBar[lastBarIndex]!;
    const ending = {
      firstBarIndex,
      lastBarIndex,
      passes: unusedPasses.length ? unusedPasses : [Math.max(0, ...usedPasses) + 1],
      label: text.trim(),
      isClosed: !!playCount || endingStop?.attributes['type'] === 'stop',
      group,
    };
    group.push(ending);
    endings.push(ending);
  });
  return endings;
}

/** Reads the numbers of an ending, such as "1, 2" or "1.-3.". */
const parsePasses = (text: string) =>
  [...text.matchAll(/(\d\d?)(?:\.?\s*[-–]\s*(\d\d?))?/g)].flatMap(([, from, to = from]) =>
    Array.from({ length: Number(to) - Number(from) + 1 }, (_, i) => Number(from) + i).filter(Boolean),
  );

function findLastBarIndex(
  signsByBar: BarSigns[],
  firstBarIndex: number,
  nextEndingIndex: number | undefined,
  isFirstEnding: boolean,
): number {
  const signsUntilNextEnding = signsByBar.slice(firstBarIndex, nextEndingIndex);
  const nextRepeatIndex = signsUntilNextEnding.findIndex(({ startsRepeat }, i) => i && startsRepeat);
  const endingSigns = nextRepeatIndex < 0 ? signsUntilNextEnding : signsUntilNextEnding.slice(0, nextRepeatIndex);
  const [stopIndex, repeatIndex] = [
    endingSigns.findIndex(({ endingStop }) => endingStop),
    endingSigns.findIndex(({ playCount }) => playCount),
  ];
  const isUnclosed = stopIndex < 0;
  const isFollowedByEnding = firstBarIndex + repeatIndex + 1 === nextEndingIndex;
  // A first ending extends to the repeat sign before the next ending, even if its bracket is shorter.
  const endsWithRepeatSign =
    repeatIndex >= 0 && (isFirstEnding ? isUnclosed || isFollowedByEnding : isUnclosed && isFollowedByEnding);
  return firstBarIndex + (endsWithRepeatSign ? repeatIndex : Math.max(0, stopIndex));
}

/**
 * Returns the indexes of the written bars in playing order. After a da capo or dal segno, repeats aren't played again.
 * For example, these four bars are played as 0 1 0 2 3 0 2:
 *
 *     bar     0 │ 1 (1. ending) :│ 2 (2. ending), Fine │ 3 D.C. al Fine
 *
 *     bar 0                   `repeatStart` is 0, `pass` is 1
 *     bar 1                   the ending for pass 1. Another ending is left: `takesRepeat`, back to `repeatStart`
 *     bar 0                   `pass` is 2
 *     bar 1 is skipped        pass 2 has another ending (`selectedEnding`)
 *     bar 2                   the last ending, so no repeat. The Fine is ignored before a jump
 *     bar 3                   the D.C. jumps to the first bar: `target` is 0, `jumpedFrom` is 3
 *     bar 0
 *     bar 1 is skipped        after a jump, only the last ending is played (`skipsRepeats`)
 *     bar 2                   the Fine jumps to the bar after the D.C. (`target` is 4), where this score ends
 */
export function getPlayingOrder(score: Score): number[] {
  const signsByBar = readBarSigns(score);
  const endingByBar = mapEndingsByBar(signsByBar, findEndings(score, signsByBar));
  const order: number[] = [];
  let [repeatStart, pass, jumpedFrom] = [0, 1, -1];
  for (let i = 0; i < signsByBar.length;) {
    if (i > repeatStart && isRepeatStart(i, signsByBar, endingByBar)) [repeatStart, pass] = [i, 1];
    const { playCount = 0 } = signsByBar[i]!;
    const ending = endingByBar.get(i);
    const skipsRepeats = (ending?.group[0]!.firstBarIndex ?? i) <= jumpedFrom;
    const selectedEnding = ending && (skipsRepeats ? ending.group.at(-1) : findEnding(pass, ending.group));
    if (ending?.firstBarIndex === i && ending !== selectedEnding) {
      i = ending.lastBarIndex + 1;
      continue;
    }
    order.push(i);
    checkLimit(MAX_BARS, order.length);

    const takesRepeat =
      !skipsRepeats && (ending?.lastBarIndex === i ? isRepeatedAfter(ending, signsByBar[i]!, pass) : pass < playCount);
    const target = findJumpTarget(signsByBar, i, jumpedFrom);
    if (takesRepeat) [i, pass] = [repeatStart, pass + 1];
    else if (target === undefined) i++;
    else if (target <= i) [i, jumpedFrom] = [target, i];
    else [i, repeatStart, pass] = [target, target, 1];
  }
  return order;
}

/** Whether a repeat starts with this bar. It needs no start sign after another repeat, an ending or a movement. */
function isRepeatStart(barIndex: number, signsByBar: BarSigns[], endingByBar: Map<number, Ending>): boolean {
  const ending = endingByBar.get(barIndex);
  // All endings of a group belong to the same repeat.
  if (ending && barIndex !== ending.group[0]!.firstBarIndex) return false;
  const { playCount, endsMovement } = signsByBar[barIndex - 1] ?? {};
  return !!(signsByBar[barIndex]!.startsRepeat || playCount || endsMovement) || endingByBar.has(barIndex - 1);
}

/** Returns the ending for a pass. If none has its number, returns the last one, or undefined if there is only one. */
const findEnding = (pass: number, group: Ending[]) =>
  group.find(({ passes }) => passes.includes(pass)) ?? (group.length > 1 ? group.at(-1) : undefined);

const hasJumpBack = ({ jumps }: BarSigns) => jumps['dacapo'] === 'yes' || jumps['dalsegno'] !== undefined;

/** Whether the music goes back after an ending. The repeat sign can be missing if other endings are still to come. */
function isRepeatedAfter(ending: Ending, signs: BarSigns, pass: number): boolean {
  const { group } = ending;
  if (group.length === 1) return !!signs.playCount;
  const hasLaterPass = group.some(({ passes }) => passes.some((otherPass) => otherPass > pass));
  return hasLaterPass && (!!signs.playCount || (ending !== group.at(-1) && !hasJumpBack(signs)));
}

/**
 * Maps bars to their endings. Ignores endings if the first one doesn't end with a repeat sign or a jump back, and a last
 * ending that starts the next repeat.
 */
function mapEndingsByBar(signsByBar: BarSigns[], endings: Ending[]): Map<number, Ending> {
  const leadsBack = ({ lastBarIndex, passes }: Ending) =>
    passes.includes(1) && (signsByBar[lastBarIndex]!.playCount ?? hasJumpBack(signsByBar[lastBarIndex]!));
  const startsNextRepeat = (ending: Ending) =>
    ending.group.length > 1 && ending === ending.group.at(-1) && signsByBar[ending.firstBarIndex]!.startsRepeat;
  const endingByBar = new Map<number, Ending>();
  for (const ending of endings) {
    if (!leadsBack(ending.group[0]!) || startsNextRepeat(ending)) continue;
    for (let i = ending.firstBarIndex; i <= ending.lastBarIndex; i++) endingByBar.set(i, ending);
  }
  return endingByBar;
}

/** Returns the target of a jump after this bar, if any. "To coda" and "fine" only count after a jump back. */
function findJumpTarget(signsByBar: BarSigns[], barIndex: number, jumpedFrom: number): number | undefined {
  const { dacapo, dalsegno, tocoda, fine } = signsByBar[barIndex]!.jumps;
  if (barIndex > jumpedFrom) {
    // Each movement can have a segno of the same name. The jump leads to the last segno before it.
    if (dalsegno !== undefined) return findBarsWithSign(signsByBar, 'segno', dalsegno, (i) => i <= barIndex).at(-1);
    return dacapo === 'yes' ? findMovementStart(signsByBar, barIndex) : undefined;
  }
  if (tocoda !== undefined)
    return findBarsWithSign(signsByBar, 'coda', tocoda, (i) => i > jumpedFrom)[0] ?? jumpedFrom + 1;
  // A fine ends the movement. The next movement starts after the bar with the da capo or dal segno.
  return fine === undefined ? undefined : jumpedFrom + 1;
}

/** Returns the possible targets of a jump: the bars whose sign has this name, or else all bars with the sign. */
function findBarsWithSign(
  signsByBar: BarSigns[],
  signType: string,
  name: string,
  isInRange: (i: number) => boolean,
): number[] {
  const signIndexes = signsByBar.flatMap(({ jumps }, i) => (jumps[signType] !== undefined && isInRange(i) ? i : []));
  const matchingIndexes = signIndexes.filter((i) => signsByBar[i]!.jumps[signType] === name);
  return matchingIndexes.length ? matchingIndexes : signIndexes;
}

/** Returns the target of a da capo: the start of the movement with the last "fine" or "to coda", or else bar 0. */
function findMovementStart(signsByBar: BarSigns[], barIndex: number): number {
  const exitIndex = signsByBar.findLastIndex(
    ({ jumps: { fine, tocoda } }, i) => i <= barIndex && (fine ?? tocoda) !== undefined,
  );
  return signsByBar.findLastIndex(({ endsMovement }, i) => i < exitIndex && endsMovement) + 1;
}
