import type { ExpectedChord } from './expectedChords';
import type { RecordingAnalyzer, Span } from './recordingAnalyzer';

/** Length in seconds of each analyzed span of a recording, and the maximum number of spans. */
const SPANS = { length: 0.3, maxCount: 200 };
/** How many seconds a note may sound before its start and after its end, because it was early or is dying away. */
const TOLERANCE = { before: 0.1, after: 0.4 };
/** A pitch counts as held if it sounds in at least this share of the places where it isn't expected. */
const MIN_ELSEWHERE_SHARE = 0.85;
/** If more than this share of the correct sound comes from held pitches, the user only held a note. */
const MAX_HELD_SHARE = 0.6;

/**
 * Returns whether most of the correct notes come from a single note that was held all the time. Such a note is correct
 * wherever the tune returns to it, but it also sounds everywhere else.
 */
export function isOneNoteHeldThroughout(chords: ExpectedChord[], analyzer: RecordingAnalyzer): boolean {
  const [from, to] = [chords[0]?.start ?? 0, chords.at(-1)?.end ?? 0];
  const step = Math.max(SPANS.length, (to - from) / SPANS.maxCount);
  const spans = Array.from({ length: Math.floor((to - from) / step) }, (_, i): Span => {
    const start = from + i * step;
    return [start, start + SPANS.length];
  });
  const pitches = [...new Set(chords.flatMap((chord) => chord.pitches))];
  const pitchesBySpan = spans.map((span) => analyzer.getSoundingPitches(pitches, span, pitches));

  let [correctCount, heldCount] = [0, 0];
  for (const pitch of pitches) {
    const matchingChords = chords.filter((chord) => chord.pitches.includes(pitch));
    const isExpected = ([start, end]: Span, { before, after } = { before: 0, after: 0 }) =>
      matchingChords.some((chord) => chord.start < end + before && chord.end > start - after);
    const heardFlags = pitchesBySpan.map((heardPitches) => heardPitches.includes(pitch));
    const heardFlagsElsewhere = heardFlags.filter((_, i) => !isExpected(spans[i]!, TOLERANCE));
    const hitCount = heardFlags.filter((isHeard, i) => isHeard && isExpected(spans[i]!)).length;
    correctCount += hitCount;
    if (
      heardFlagsElsewhere.length &&
      heardFlagsElsewhere.filter(Boolean).length >= MIN_ELSEWHERE_SHARE * heardFlagsElsewhere.length
    )
      heldCount += hitCount;
  }
  return heldCount > MAX_HELD_SHARE * correctCount;
}
