import type { Hearing, Span } from './hearing';

/** Seconds of one look, and how many are enough. */
const LOOK = { length: 0.3, most: 200 };
/** Seconds around a note in which it may sound as well: early, or dying away. */
const AROUND = { before: 0.1, after: 0.4 };
/** Of the looks where a pitch isn't wanted: in so many it sounds only when it is held. */
const EVERYWHERE = 0.85;
/** Of what sounds where it is wanted. */
const MOST = 0.6;

interface Wanted {
  start: number;
  end: number;
  pitches: number[];
}

/**
 * Whether what is right was held all the time. Who does that is right wherever the tune comes back to the note, but sounds
 * just the same everywhere else.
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
