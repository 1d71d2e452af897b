/** How a part wants to be played, read from its MusicXML: Verovio's MIDI file has the same loudness and full lengths throughout. */

/** `quarter` counts from the start of the measure. */
interface Place {
  measure: number;
  quarter: number;
}

/** A loudness in force from a place on. */
interface Dynamic extends Place {
  velocity: number;
}

export interface Expression {
  dynamics: Dynamic[];
  /** Where notes are short, as `placeKey` spells it. */
  staccato: Set<string>;
  /** General MIDI keys of what is struck at a place: drums are written without a pitch. */
  drums: Map<string, number[]>;
}

export const placeKey = (staff: number, measure: number, quarter: number) =>
  `${staff} ${measure} ${quarter.toFixed(2)}`;

const USUAL = 80;
const VELOCITY: Record<string, number> = {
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
  sf: 105,
  sfz: 108,
  fz: 105,
  fp: 94,
};
/** What a drum plays that doesn't tell its name. */
const SNARE = 38;
/** What a hairpin changes when no new loudness stands at its end. */
const HAIRPIN = 14;

const TOKEN =
  /<measure |<divisions>(\d+)|<(backup|forward)>\s*<duration>(\d+)|<note[ >][\s\S]*?<\/note>|<dynamics[^<>]*>\s*<([a-z]+)|<wedge[^<>]*type="(\w+)"/g;

/** `drumKeys` by the ids of a part's instruments. */
export function readExpression(part: string, drumKeys = new Map<string, number>()): Expression {
  // Each note that begins here ends here too: else a file could have the rest of it searched again and again.
  const body = part.slice(0, part.lastIndexOf('</note>') + '</note>'.length);
  const dynamics: Dynamic[] = [];
  const staccato = new Set<string>();
  const drums = new Map<string, number[]>();
  const usualDrum = drumKeys.values().next().value ?? SNARE;
  const notes: Place[] = [];
  const hairpins: { from: Place; to?: Place; change: number }[] = [];
  let [measure, quarter, divisions] = [-1, 0, 1];
  for (const [all, newDivisions, move, length, mark, wedge] of body.matchAll(TOKEN)) {
    const place = { measure, quarter };
    if (all === '<measure ') [measure, quarter] = [measure + 1, 0];
    else if (newDivisions) divisions = Number(newDivisions);
    else if (move) quarter += ((move === 'backup' ? -1 : 1) * Number(length)) / divisions;
    else if (mark) {
      const velocity = VELOCITY[mark];
      if (velocity) dynamics.push({ ...place, velocity });
    } else if (wedge === 'stop') Object.assign(hairpins.at(-1) ?? {}, { to: place });
    else if (wedge) hairpins.push({ from: place, change: wedge === 'crescendo' ? HAIRPIN : -HAIRPIN });
    else {
      const isChord = /<chord ?\/>/.test(all);
      const { quarter: begun } = (isChord && notes.at(-1)) || place;
      const key = placeKey(Number(all.match(/<staff>(\d+)/)?.[1] ?? 1) - 1, measure, begun);
      if (all.includes('<unpitched')) {
        const drum = drumKeys.get(all.match(/<instrument id="([^"]+)"/)?.[1] ?? '') ?? usualDrum;
        drums.set(key, [...(drums.get(key) ?? []), drum]);
      }
      if (isChord || all.includes('<grace')) continue;
      notes.push(place);
      if (all.includes('<staccato')) staccato.add(key);
      quarter += Number(all.match(/<duration>(\d+)/)?.[1] ?? 0) / divisions;
    }
  }
  dynamics.sort(byPlace);
  const swelling = hairpins.flatMap(({ from, to, change }) => (to ? steps(from, to, change, dynamics, notes) : []));
  return { dynamics: [...dynamics, ...swelling].sort(byPlace), staccato, drums };
}

export function velocityAt(dynamics: Dynamic[], measure: number, quarter: number): number {
  return dynamics.findLast((mark) => byPlace(mark, { measure, quarter: quarter + 1e-6 }) <= 0)?.velocity ?? USUAL;
}

const byPlace = (a: Place, b: Place) => a.measure - b.measure || a.quarter - b.quarter;

/** A loudness of its own for every note under a hairpin. */
function steps(from: Place, to: Place, change: number, dynamics: Dynamic[], notes: Place[]): Dynamic[] {
  const start = velocityAt(dynamics, from.measure, from.quarter);
  const goal = dynamics.find((mark) => byPlace(mark, to) === 0)?.velocity ?? start + change;
  const under = notes.filter((note) => byPlace(note, from) > 0 && byPlace(note, to) < 0).sort(byPlace);
  const swelling = under.map((place, i) => ({
    ...place,
    velocity: Math.round(start + ((goal - start) * (i + 1)) / (under.length + 1)),
  }));
  return [...swelling, { ...to, velocity: goal }];
}
