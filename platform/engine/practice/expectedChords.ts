/** Works out which chords should be heard in a recording, and when. */

import type { RecordingAnalyzer, Span } from './recordingAnalyzer';

/** A note that the user should play. Times are in seconds of the score. */
export interface ExpectedNote {
  pitch: number;
  sec: number;
  end: number;
  /** Whether the note is a quick grace note. Such notes aren't graded, so the user may leave them out. */
  isOrnament?: boolean;
  /** Whether the note is for a voice. It may be sung in another octave, for example if a man sings a soprano part. */
  isSung?: boolean;
}

/** Notes that start together. Times are in seconds of the recording. */
export interface ExpectedChord {
  start: number;
  end: number;
  pitches: number[];
  /** All pitches that may be heard: those of the chord, and others that are held, dying away or about to start. */
  possiblePitches: number[];
  /** Where to look for the start of the chord: at most halfway to other notes with the same pitch. */
  searchSpan: Span;
  /** Other pitches that start at about the same time. */
  neighborPitches: number[];
  /** Start of the next chord. */
  nextStart: number;
  /** Whether a rest follows that is long enough to be graded, and in which no other note is held. */
  hasRestAfter: boolean;
}

/** Notes that start less than this many seconds apart are treated as one chord. */
const CHORD_TOLERANCE = 0.04;
/** How many seconds before and after the expected time the start of a note is searched for. */
const SEARCH_RANGE = { early: 0.26, late: 0.34 };
/** How much of a note is analyzed, in seconds. */
export const ANALYSIS_LENGTH = { min: 0.08, max: 0.3 };
/** Minimum length in seconds of a rest that is graded. */
const MIN_REST = 0.5;
/** Seconds until a note has died away in the room. */
export const FADE = 0.35;
/** Seconds that a note may sound past its end if the player tends to release notes late. */
const MAX_RELEASE_DELAY = 1.5;
/** If more than this share of the notes sound past their end, the player tends to release notes late. */
const LATE_RELEASE_SHARE = 0.45;
/** Octaves in which a part may be sung, in semitones from the written octave. */
const OCTAVES = [0, -12, 12, -24, 24];
/**
 * When to grade with transposed notes instead of the written ones: more than the share `minShare` of the transposed
 * notes must sound, and this share must exceed that of the written notes by more than `minLead`.
 */
const TRANSPOSITION = { minShare: 0.6, minLead: 0.1 };

/** Returns the chords that should be heard. The times of `notes` must be in seconds of the recording. */
export const getExpectedChords = (notes: ExpectedNote[], analyzer: RecordingAnalyzer) =>
  groupIntoChords(transposeToRecording(notes, analyzer), analyzer);

/**
 * Moves the expected notes to the octave that was sung. If the instrument is tuned halfway between two piano keys, also
 * tries the notes a semitone higher.
 */
function transposeToRecording(notes: ExpectedNote[], analyzer: RecordingAnalyzer): ExpectedNote[] {
  const octaveShifts = notes.some(({ isSung }) => isSung) ? OCTAVES : [0];
  const transpositions = analyzer.isBetweenKeys ? octaveShifts.flatMap((shift) => [shift, shift + 1]) : octaveShifts;
  if (transpositions.length === 1) return notes;
  const variants = transpositions.map((semitones) => notes.map((note) => ({ ...note, pitch: note.pitch + semitones })));
  const heardShares = variants.map((variant) => {
    const heardNotes = variant.filter(({ pitch, sec, end }) => {
      const span = getMiddleSpan(sec, end);
      const overlappingNotes = variant.filter((other) => other.sec < span[1] && other.end > span[0]);
      return analyzer.getSoundingPitches([pitch], span, getPitches(overlappingNotes)).length;
    });
    return heardNotes.length / variant.length;
  });
  const bestShare = Math.max(...heardShares);
  const hasClearWinner = bestShare > TRANSPOSITION.minShare && bestShare > heardShares[0]! + TRANSPOSITION.minLead;
  return hasClearWinner ? variants[heardShares.indexOf(bestShare)]! : notes;
}

/** Returns whether the player tends to release notes late, as on an organ. Ignores notes that are soon repeated. */
function hasLateReleases(notes: ExpectedNote[], analyzer: RecordingAnalyzer): boolean {
  const isolatedNotes = notes.filter(
    ({ pitch, sec, end }) =>
      !notes.some(
        (other) => other.pitch === pitch && other.sec !== sec && other.sec > sec - 1 && other.sec < end + FADE,
      ),
  );
  const heldNotes = isolatedNotes.filter(({ pitch, sec, end }) => analyzer.isHeld(pitch, [sec + 0.1, end + FADE]));
  return heldNotes.length > LATE_RELEASE_SHARE * isolatedNotes.length;
}

function groupIntoChords(notes: ExpectedNote[], analyzer: RecordingAnalyzer): ExpectedChord[] {
  const groups: ExpectedNote[][] = [];
  for (const note of notes.filter(({ isOrnament }) => !isOrnament)) {
    const lastGroup = groups.at(-1);
    if (lastGroup && note.sec - lastGroup[0]!.sec < CHORD_TOLERANCE) lastGroup.push(note);
    else groups.push([note]);
  }
  const releasesLate = hasLateReleases(notes, analyzer);
  let silentFrom = 0;
  return groups.map((group, i) => {
    const [start, end] = [group[0]!.sec, Math.max(...group.map((note) => note.end))];
    const pitches = getPitches(group);
    const nextStart = groups[i + 1]?.[0]!.sec;
    const nearbyNotes = notes.filter((note) => note.sec < start + SEARCH_RANGE.late * 2 && note.end > start - FADE);
    const midpoints = nearbyNotes
      .filter((note) => pitches.includes(note.pitch) && !group.includes(note))
      .map(({ sec }) => (sec + start) / 2);
    const lingeringNotes = notes.filter(
      (note) =>
        releasesLate &&
        note.end <= start - FADE &&
        note.end > start - MAX_RELEASE_DELAY &&
        analyzer.isHeld(note.pitch, [note.sec + 0.1, start]),
    );
    silentFrom = Math.max(silentFrom, end);
    return {
      start,
      end,
      pitches,
      possiblePitches: getPitches([
        ...lingeringNotes,
        ...nearbyNotes.filter(({ sec }) => sec < start + ANALYSIS_LENGTH.min * 2),
      ]),
      searchSpan: [
        Math.max(start - SEARCH_RANGE.early, ...midpoints.filter((time) => time < start)),
        Math.min(start + SEARCH_RANGE.late, ...midpoints.filter((time) => time > start)),
      ],
      neighborPitches: nearbyNotes
        .filter(({ sec, pitch }) => Math.abs(sec - start) < SEARCH_RANGE.late && !pitches.includes(pitch))
        .map(({ pitch }) => pitch),
      nextStart: nextStart ?? end + MIN_REST,
      hasRestAfter: nextStart !== undefined && nextStart - silentFrom >= MIN_REST && silentFrom === end,
    };
  });
}

const getMiddleSpan = (from: number, to: number): Span => {
  const halfLength = Math.min(ANALYSIS_LENGTH.max, to - from) / 2;
  return [(from + to) / 2 - halfLength, (from + to) / 2 + halfLength];
};
const getPitches = (notes: ExpectedNote[]) => [...new Set(notes.map(({ pitch }) => pitch))];
