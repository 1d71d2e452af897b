/** Writes everything around the notes as MusicXML, such as dynamics, tempo, chord names and clefs. */

import { escapeMarkup } from '../../text';
import { CHORD_KINDS, readChord } from './chords';
import type { Clef } from './instruments';
import type { Tempo } from './notation';
import type { Tone } from './pitch';
import { tag } from './xml';

/**
 * Each clef has a sign and the staff line it sits on, counted from the bottom. These names are
 * also the directions that change the clef.
 */
const CLEFS: Record<string, Clef> = { treble: ['G', 2], alto: ['C', 3], tenor: ['C', 4], bass: ['F', 4] };
const WEDGES: Record<string, string> = { '<': 'crescendo', '>': 'diminuendo', '.': 'stop' };

/** Returns the clef if a direction is a change of clef. */
export const readClefChange = (direction: string) => CLEFS[direction.slice(1)];

/**
 * The octave change is only written if there is one, as for a clef that sounds an octave lower.
 */
export const writeClef = ([sign, line, octaves]: Clef, staff: number) =>
  tag(
    'clef',
    tag('sign', sign) + tag('line', line) + (octaves ? tag('clef-octave-change', octaves) : ''),
    `number="${staff}"`,
  );

/**
 * `perMinute` is printed, while `quarters` sets the playback speed, which MusicXML counts in
 * quarter notes. For q.=48, that has to be 72. The no-break space separates the words from the
 * metronome mark.
 */
export function writeTempo({ words, unit, isDotted, perMinute, quarters }: Tempo): string {
  const text = words && tag('direction-type', tag('words', `${escapeMarkup(words)}\u00a0`, 'font-weight="bold"'));
  const metronome = tag('beat-unit', unit) + (isDotted ? '<beat-unit-dot/>' : '') + tag('per-minute', perMinute);
  const sound = `<staff>1</staff><sound tempo="${quarters}"/>`;
  return tag('direction', text + tag('direction-type', tag('metronome', metronome)) + sound, 'placement="above"');
}

/** Writes a direction such as `!mf`, `!<`, `!.`, `!bass`, `!dolce`, `!rit.=60` or `"Am7"`. */
export function writeDirection(text: string, staff: number): string {
  // MusicXML prescribes this order of elements: type, staff, sound.
  const direction = (placement: string, content: string, sound = '') =>
    tag('direction', tag('direction-type', content) + tag('staff', staff) + sound, `placement="${placement}"`);
  // Chord names, clefs, dynamics and wedges are tried in turn, and whatever is left is printed as
  // italic words. A new kind of mark has to be tested before that.
  const mark = text.slice(1);
  if (text.startsWith('"')) return writeHarmony(text.slice(1, -1), staff);
  if (CLEFS[mark]) return tag('attributes', writeClef(CLEFS[mark], staff));
  if (/^([pf]{1,3}|m[pf]|sfz|fp)$/.test(mark)) return direction('below', tag('dynamics', `<${mark}/>`));
  if (WEDGES[mark]) return direction('below', `<wedge type="${WEDGES[mark]}" number="${staff}"/>`);
  // `!rit.=60` gives the words "rit." and the tempo 60. Without "=", `tempo` is undefined, so the
  // default for `sound` applies and no sound is written.
  const [words = '', tempo] = mark.split('=');
  const content = tag('words', escapeMarkup(words.replaceAll('_', ' ')), 'font-style="italic"');
  return direction('above', content, tempo && `<sound tempo="${tempo}"/>`);
}

/**
 * G7/B becomes root G, kind "dominant" shown as "7", and bass B. An alteration of 0 is left out,
 * and an unknown chord makes `readChord` throw.
 */
function writeHarmony(text: string, staff: number): string {
  const { root, kind, bass } = readChord(text);
  const tone = (name: string, { step, alter }: Tone) =>
    tag(name, tag(`${name}-step`, step) + (alter ? tag(`${name}-alter`, alter) : ''));
  const kindName = tag('kind', CHORD_KINDS[kind]![0], `text="${kind}"`);
  return tag('harmony', tone('root', root) + kindName + (bass ? tone('bass', bass) : '') + tag('staff', staff));
}
