import type { Hearing, Span } from './hearing';

/** Length in seconds of each analyzed piece of a recording, and the maximum number of pieces. */
const LOOK = { length: 0.3, most: 200 };
/** How many seconds a note may sound before its start and after its end, because it was early or is dying away. */
const AROUND = { before: 0.1, after: 0.4 };
/** A pitch counts as held if it sounds in at least this share of the places where it isn't expected. */
const EVERYWHERE = 0.85;
/** If more than this share of the correct sound comes from held pitches, the user only held a note. */
const MOST = 0.6;

interface Wanted {
  start: number;
  end: number;
  pitches: number[];
}

/**
 * Returns whether most of the correct notes come from a single note that was held all the time. Such a note is correct
 * wherever the tune returns to it, but it also sounds everywhere else.
 */
export function isOneNoteHeldThroughout(chords: Wanted[], hearing: Hearing): boolean {
  const [from, to] = [chords[0]?.start ?? 0, chords.at(-1)?.end ?? 0];
  const step = Math.max(LOOK.length, (to - from) / LOOK.most);
  const spans = Array.from({ length: Math.floor((to - from) / step) }, (_, i): Span => {
    const start = from + i * step;
    return [start, start + LOOK.length];
  });
  const pitches = [...new Set(chords.flatMap((chord) => chord.pitches))];
  const heard = spans.map((span) => hearing.sounding(pitches, span, pitches));

  let [right, held] = [0, 0];
  for (const pitch of pitches) {
    const notes = chords.filter((chord) => chord.pitches.includes(pitch));
    const isWanted = ([start, end]: Span, { before, after } = { before: 0, after: 0 }) =>
      notes.some((note) => note.start < end + before && note.end > start - after);
    const sounds = heard.map((found) => found.includes(pitch));
    const elsewhere = sounds.filter((_, i) => !isWanted(spans[i]!, AROUND));
    const hits = sounds.filter((isHeard, i) => isHeard && isWanted(spans[i]!)).length;
    right += hits;
    if (elsewhere.length && elsewhere.filter(Boolean).length >= EVERYWHERE * elsewhere.length) held += hits;
  }
  return held > MOST * right;
}
