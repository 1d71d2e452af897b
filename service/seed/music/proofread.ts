import { lengthOf, type Part, type Piece, type Voice } from './notation';
import { midi, readPitch } from './pitch';

/** What is wrong with a piece, in words: bars, ranges, ties, slurs, hairpins, repeats. */
export function proofread(piece: Piece): string[] {
  const lengths = piece.parts[0]!.staves[0]![0]!.map(lengthOf);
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
  let tied: number[] = [];
  let hasSlur = false;
  let hasHairpin = false;
  voice.forEach((notes, n) => {
    const report = (fault: string) => faults.push(`bar ${n + 1}: ${fault}`);
    if (lengthOf(notes) !== lengths[n]) report(`${lengthOf(notes)} units, not ${lengths[n]}`);
    for (const { pitches, marks, directions } of notes) {
      const keys = pitches.map(midi);
      if (pitches.some(({ alter }) => Math.abs(alter) > 2)) report('more than two signs at a note');
      if (keys.some((key) => key < low || key > high)) report('out of range');
      if (tied.length && !tied.some((key) => keys.includes(key))) report('a tie leads nowhere');
      tied = marks.includes('~') ? keys : [];
      for (const mark of marks.replace(/[^()]/g, '')) {
        if (hasSlur === (mark === '(')) report("slurs don't match");
        hasSlur = mark === '(';
      }
      for (const sign of directions.filter((text) => /^![<>.]$/.test(text))) {
        if (hasHairpin === (sign !== '!.')) report("hairpins don't match");
        hasHairpin = sign !== '!.';
      }
    }
  });
  if (tied.length || hasSlur || hasHairpin) faults.push('a tie, slur or hairpin stays open');
  return faults;
}

/** A short bar and the one played after it make up a full bar; a pickup bar has nothing before it to fill. */
function repeatFaults({ bars, barLength }: Piece, lengths: number[]): string[] {
  const faults: string[] = [];
  let start = 0;
  bars.forEach(({ startRepeat, endRepeat, ending, endingStops }, n) => {
    const length = lengths[n]!;
    const fits = (next: number) =>
      length + lengths[next]! === barLength || (length === barLength && lengths[next] === barLength);
    const isPickup = n === 0 || lengths[n - 1]! < barLength;
    const endsFirstTime = ending === '1' && endingStops;
    const goesOn = !(endRepeat && ending === '1') && n + 1 < bars.length;
    const report = (fault: string) => faults.push(`bar ${n + 1}: ${fault}`);
    if (startRepeat) start = n;
    if (length > barLength) report('too long');
    if (endRepeat && !fits(start)) report("with the one it goes back to it doesn't make a full bar");
    if (length < barLength && !isPickup && goesOn && !fits(n + 1)) report('too short');
    if (endsFirstTime && !endRepeat) report("the first ending doesn't go back");
    if (endsFirstTime && bars[n + 1]?.ending !== '2') report('no second ending');
  });
  return faults;
}
