/*
 * Collects faults as plain text, so an empty array means that none was found. The bar lengths of
 * the very first voice are the yardstick: voiceFaults compares the voices with them bar by bar,
 * and repeatFaults compares them with barLength. A wrong length in the first voice therefore shows
 * up as faults in the others. Voices are numbered from 1 through the staves of a part.
 */
import { getTotalLength, type Part, type Piece, type Voice } from './notation';
import { midi, readPitch } from './pitch';

/** Describes all mistakes in the bar lengths, ranges, ties, slurs, hairpins and repeats of a piece. */
export function proofread(piece: Piece): string[] {
  const lengths = piece.parts[0]!.staves[0]![0]!.map(getTotalLength);
  const voices = piece.parts.flatMap((part) =>
    part.staves
      .flat()
      .flatMap((voice, v) =>
        voiceFaults(part, voice, lengths).map((fault) => `${part.name}, voice ${v + 1}, ${fault}`),
      ),
  );
  return [...voices, ...repeatFaults(piece, lengths)];
}

function voiceFaults({ range }: Part, voice: Voice, lengths: number[]): string[] {
  const faults: string[] = [];
  const [low = 0, high = 0] = range.map((pitch) => midi(readPitch(pitch)));
  // These three carry over from bar to bar, because a tie, slur or hairpin may cross a bar line.
  let tied: number[] = [];
  let hasSlur = false;
  let hasHairpin = false;
  voice.forEach((notes, n) => {
    const report = (fault: string) => faults.push(`bar ${n + 1}: ${fault}`);
    if (getTotalLength(notes) !== lengths[n]) report(`${getTotalLength(notes)} units instead of ${lengths[n]}`);
    for (const { pitches, marks, directions } of notes) {
      const keys = pitches.map(midi);
      if (pitches.some(({ alter }) => Math.abs(alter) > 2)) report('a note has more than two sharps or flats');
      if (keys.some((key) => key < low || key > high)) report('a note is out of range');
      // One shared key is enough after a tied chord: 60 and 64 followed by 64 pass. A note without
      // pitches is reported.
      if (tied.length && !tied.some((key) => keys.includes(key)))
        report('a tied note must be followed by the same note');
      tied = marks.includes('~') ? keys : [];
      for (const mark of marks.replace(/[^()]/g, '')) {
        // True for a second "(" in a row or a ")" with none open, so slurs can't be nested.
        if (hasSlur === (mark === '(')) report("slurs don't match");
        hasSlur = mark === '(';
      }
      for (const sign of directions.filter((text) => /^![<>.]$/.test(text))) {
        if (hasHairpin === (sign !== '!.')) report("hairpins don't match");
        hasHairpin = sign !== '!.';
      }
    }
  });
  if (tied.length || hasSlur || hasHairpin) faults.push('a tie, slur or hairpin has no end');
  return faults;
}

/** Checks repeats and short bars. Except for a pickup, a short bar and the one played after it must form a full bar. */
function repeatFaults({ bars, barLength }: Piece, lengths: number[]): string[] {
  const faults: string[] = [];
  let start = 0;
  bars.forEach(({ startRepeat, endRepeat, ending, endingStops }, n) => {
    const length = lengths[n]!;
    // With a barLength of 96, a 24-unit bar fits a 72-unit one, and two full bars fit each other.
    const fits = (next: number) =>
      length + lengths[next]! === barLength || (length === barLength && lengths[next] === barLength);
    // A bar after a short one counts as its second half and isn't reported again.
    const isPickup = n === 0 || lengths[n - 1]! < barLength;
    const endsFirstTime = ending === '1' && endingStops;
    const goesOn = !(endRepeat && ending === '1') && n + 1 < bars.length;
    const report = (fault: string) => faults.push(`bar ${n + 1}: ${fault}`);
    if (startRepeat) start = n;
    if (length > barLength) report('too long');
    if (endRepeat && !fits(start)) report("doesn't add up to a full bar with the start of the repeat");
    if (length < barLength && !isPickup && goesOn && !fits(n + 1)) report('too short');
    if (endsFirstTime && !endRepeat) report('the first ending has no repeat sign');
    if (endsFirstTime && bars[n + 1]?.ending !== '2') report('the second ending is missing');
  });
  return faults;
}
