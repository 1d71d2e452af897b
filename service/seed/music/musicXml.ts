/*
 * Turns a parsed piece into the text of a MusicXML score: first a list of parts, then each part
 * bar by bar. Each voice keeps one `VoiceWriter` for the whole part, because ties and triplets
 * reach over barlines, so bars must be written in order. The voices of a staff share a map of
 * accidentals that starts empty in each bar. Pitches and keys are held as they sound and are
 * shifted for transposing instruments only while being written.
 */
import { escapeMarkup } from '../../text';
import { writeBeams } from './beams';
import { readClefChange, writeClef, writeDirection, writeTempo } from './directions';
import { type Bar, getTotalLength, type Note, type Part, type Piece, QUARTER, type Voice } from './notation';
import { getKeyAccidental, transposePitch } from './pitch';
import { tag } from './xml';

/**
 * Indexed by `alter + 2`: a flat (-1) is at 1 and a sharp (1) at 3.
 */
const ACCIDENTALS = ['flat-flat', 'flat', 'natural', 'sharp', 'double-sharp'];
/**
 * Marks that aren't listed here, such as ties, slurs, trills and fermatas, are written separately.
 */
const ARTICULATIONS: Record<string, string> = {
  "'": '<staccato/>',
  '>': '<accent/>',
  '-': '<tenuto/>',
  ',': '<breath-mark/>',
};

/**
 * Heads and parts are both numbered by their index in `parts`, which is what links them through
 * ids such as "P1". A bracket joins the parts only if there are several.
 */
export function writeMusicXml(piece: Piece): string {
  const { title, composer, parts } = piece;
  const heads = parts.map(writePartHead).join('');
  const group = '<part-group type="start" number="1"><group-symbol>bracket</group-symbol></part-group>';
  const list = parts.length > 1 ? `${group}${heads}<part-group type="stop" number="1"/>` : heads;
  return (
    '<?xml version="1.0" encoding="UTF-8"?>\n<score-partwise version="4.0">' +
    tag('work', tag('work-title', escapeMarkup(title))) +
    tag('identification', tag('creator', escapeMarkup(composer), 'type="composer"')) +
    tag('part-list', list) +
    parts.map((part, i) => writePart(piece, part, i)).join('\n') +
    '</score-partwise>'
  );
}

function writePartHead({ name, short, program, isDrum }: Part, i: number): string {
  const id = `P${i + 1}`;
  // The ninth part gets channel 9 and the tenth gets 11, while all drum parts share 10.
  const channel = i < 9 ? i + 1 : i + 2; // channel 10 is for drums
  const sound = tag('midi-channel', isDrum ? 10 : channel) + tag('midi-program', program) + tag('volume', 80);
  return tag(
    'score-part',
    tag('part-name', escapeMarkup(name)) +
      tag('part-abbreviation', escapeMarkup(short)) +
      tag('score-instrument', tag('instrument-name', escapeMarkup(name)), `id="${id}-I1"`) +
      tag('midi-instrument', sound, `id="${id}-I1"`),
    `id="${id}"`,
  );
}

function writePart(piece: Piece, part: Part, i: number): string {
  const { bars, barLength, tempo } = piece;
  // The first voice of the first part decides how long each bar is, for all parts. Other voices
  // must fill the same length, or the backups below would miss the start of the bar.
  const lengths = piece.parts[0]!.staves[0]![0]!.map(getTotalLength);
  const isShort = (n: number) => lengths[n]! < barLength;
  // Created once, outside the loop over bars, to keep their state. Voice numbers leave room for
  // four voices per staff: the second staff starts at 5.
  const writers = part.staves.map((voices, staff) =>
    voices.map((_, v) => new VoiceWriter(piece, part, staff + 1, staff * 4 + v + 1)),
  );
  // A short first bar becomes number 0, so that the first full bar is 1 in either case.
  let number = isShort(0) ? -1 : 0;
  const measures = bars.map((bar, n) => {
    // Besides a short first bar, this finds the rest of a bar that is split in two, for example at
    // a repeat. In 4/4, a bar of 72 units followed by one of 24 counts once: the second doesn't
    // raise the number.
    const isPickup = isShort(n) && (n === 0 || isShort(n - 1));
    if (!isPickup || n === 0) number++;
    const notes = part.staves.flatMap((voices, staff) => {
      const accidentals = new Map<string, number>(); // apply to all voices of a staff
      return voices.map((voice, v) => {
        // Each voice ends at the end of the bar, so the next one must first move back to its
        // start. Only the very first voice is already there.
        const goBack = staff + v ? tag('backup', tag('duration', lengths[n]!)) : '';
        return goBack + writers[staff]![v]!.write(voice, n, accidentals);
      });
    });
    const content = [
      writeBarline('left', bar),
      writeAttributes(piece, part, n),
      tempo && n === 0 && i === 0 ? writeTempo(tempo) : '',
      ...notes,
      writeBarline('right', bar, n === bars.length - 1),
    ];
    // The second half of a split bar needs a name that can't clash with a bar number, such as
    // "X8".
    const name = isPickup && n ? `X${n}` : number;
    return tag('measure', content.join(''), `number="${name}"${isPickup ? ' implicit="yes"' : ''}`);
  });
  return tag('part', measures.join('\n'), `id="P${i + 1}"`);
}

/**
 * Returns nothing for an ordinary barline.
 */
function writeBarline(side: 'left' | 'right', bar: Bar, isLast = false): string {
  const isLeft = side === 'left';
  const repeats = isLeft ? bar.startRepeat : bar.endRepeat;
  const hasEnding = isLeft ? bar.endingStarts : bar.endingStops;
  // The first match wins, so a repeat sign takes precedence over a double bar.
  const style = [
    repeats && (isLeft ? 'heavy-light' : 'light-heavy'),
    !isLeft && isLast && 'light-heavy',
    !isLeft && bar.isDouble && 'light-light',
  ].find(Boolean);
  if (!style && !hasEnding) return '';
  // The MusicXML schema requires this order: style, ending, repeat.
  return tag(
    'barline',
    (style ? tag('bar-style', style) : '') +
      (hasEnding ? `<ending number="${bar.ending}" type="${isLeft ? 'start' : 'stop'}"/>` : '') +
      (repeats ? `<repeat direction="${isLeft ? 'forward' : 'backward'}"/>` : ''),
    `location="${side}"`,
  );
}

/** Returns the clef that is written before the first note, which replaces the instrument's usual clef. */
const openingClef = ([voice]: Voice[]) => voice?.[0]?.[0]?.directions.map(readClefChange).find(Boolean);

/**
 * The first bar gets the full set of attributes, later bars only a changed key, or nothing.
 */
function writeAttributes({ bars, beats, beatType }: Piece, part: Part, n: number): string {
  // MusicXML describes the way from written to sounding notes, hence the minus signs below: [1, 2]
  // becomes -1 and -2.
  const [steps, semitones] = part.higher ?? [0, 0];
  const bar = bars[n]!;
  // There is no bar before the first, so its key is always written, even with 0 fifths.
  const key = bar.fifths === bars[n - 1]?.fifths ? '' : tag('key', tag('fifths', writtenFifths(bar, part)));
  if (n > 0) return key && tag('attributes', key);
  return tag(
    'attributes',
    tag('divisions', QUARTER) +
      key +
      tag('time', tag('beats', beats) + tag('beat-type', beatType)) +
      (part.staves.length > 1 ? tag('staves', part.staves.length) : '') +
      part.clefs.map((clef, staff) => writeClef(openingClef(part.staves[staff]!) ?? clef, staff + 1)).join('') +
      (semitones ? tag('transpose', tag('diatonic', -steps) + tag('chromatic', -semitones)) : ''),
  );
}

/** Returns the key signature of a part. Transposing instruments have a different one, and drums have none. */
function writtenFifths({ fifths }: Bar, { higher, isDrum }: Part): number {
  if (isDrum) return 0;
  // Each semitone up adds 7 fifths, and whole rounds of 12 are dropped to stay between -5 and 6.
  // For a clarinet, (2 * 7 + 5) % 12 - 5 is 2, so B♭ major (-2) is written as C major (0).
  return fifths + (higher ? ((higher[1] * 7 + 5) % 12) - 5 : 0);
}

/** Writes a voice bar by bar, and remembers ties and triplets that continue in the next bar. */
class VoiceWriter {
  /**
   * Written pitches that the previous note ties onward, as step, octave and alter: "F41" is F
   * sharp 4.
   */
  private tied: string[] = [];
  private hasTriplets = false;

  constructor(
    private readonly piece: Piece,
    private readonly part: Part,
    private readonly staff: number,
    private readonly voice: number,
  ) {}

  /**
   * Call this once for each bar, in order. It also adds to `accidentals`, which the next voice of
   * the staff then reads.
   */
  write(voice: Voice, n: number, accidentals: Map<string, number>): string {
    const notes = voice[n]!;
    const beams = writeBeams(notes, this.piece, n);
    const isRun = this.hasTriplets; // only the first bar of several with triplets shows the number 3
    this.hasTriplets = notes.some(({ isTriplet }) => isTriplet);
    return notes
      .map((note, i) => {
        // The first clef is written with the attributes instead.
        const directions =
          n + note.at === 0 ? note.directions.filter((text) => !readClefChange(text)) : note.directions;
        const before = directions.map((text) => writeDirection(text, this.staff)).join('');
        if (!note.pitches.length) return before + this.writeRest(note);
        return (
          before +
          this.writeChord(note, {
            fifths: writtenFifths(this.piece.bars[n]!, this.part),
            accidentals,
            beams: beams[i]!,
            isRun,
          })
        );
      })
      .join('');
  }

  private writeRest({ length, type, isDotted, isTriplet, isHidden }: Note): string {
    // A rest ends any tie.
    this.tied = [];
    // A rest that fills a full bar has no note type. One that fills a shorter pickup bar is
    // written as an ordinary rest.
    const isWhole = length === this.piece.barLength;
    const kind = isWhole ? '' : tag('type', type) + (isDotted ? '<dot/>' : '') + (isTriplet ? TRIPLET : '');
    const rest = `<rest${isWhole ? ' measure="yes"' : ''}/>`;
    const place = tag('duration', length) + tag('voice', this.voice) + kind + tag('staff', this.staff);
    return tag('note', rest + place, isHidden ? 'print-object="no"' : '');
  }

  private writeChord(
    note: Note,
    {
      fifths,
      accidentals,
      beams,
      isRun,
    }: { fifths: number; accidentals: Map<string, number>; beams: string; isRun: boolean },
  ): string {
    const { marks, isTriplet } = note;
    // Kept aside because `tied` is refilled below, while each note of this chord must be compared
    // with the previous chord.
    const tiedFrom = this.tied;
    const ties = marks.includes('~');
    this.tied = [];
    return note.pitches
      .map((pitch, inChord) => {
        // Marks, beams and lyrics belong to the chord as a whole, so only its first note carries
        // them.
        const isFirst = inChord === 0;
        const { step, alter, octave } = this.part.higher ? transposePitch(pitch, this.part.higher) : pitch;
        const place = step + octave;
        const isTied = tiedFrom.includes(place + alter);
        if (ties) this.tied.push(place + alter);
        // An earlier accidental in the bar outweighs the key signature, but only in its own
        // octave. In G major, a first F natural 4 shows its sign and a second one doesn't.
        const isKnown = alter === (accidentals.get(place) ?? getKeyAccidental(step, fifths));
        // A tied note shows no accidental, so it isn't recorded: a later F sharp in the bar still
        // gets its sign.
        if (!isTied) accidentals.set(place, alter);
        const notations =
          (isTied ? '<tied type="stop"/>' : '') +
          (ties ? '<tied type="start"/>' : '') +
          (isFirst ? this.writeMarks(note, isRun) : '');
        // The schema fixes the order of these elements too. `tie` is for playback, and `tied` in
        // the notations draws the curve.
        return tag(
          'note',
          (isFirst ? '' : '<chord/>') +
            tag('pitch', tag('step', step) + (alter ? tag('alter', alter) : '') + tag('octave', octave)) +
            tag('duration', note.length) +
            (isTied ? '<tie type="stop"/>' : '') +
            (ties ? '<tie type="start"/>' : '') +
            tag('voice', this.voice) +
            tag('type', note.type) +
            (note.isDotted ? '<dot/>' : '') +
            (isKnown || isTied ? '' : tag('accidental', ACCIDENTALS[alter + 2] ?? '')) +
            (isTriplet ? TRIPLET : '') +
            tag('staff', this.staff) +
            (isFirst ? beams : '') +
            (notations && tag('notations', notations)) +
            (isFirst ? writeLyrics(note) : ''),
        );
      })
      .join('');
  }

  private writeMarks({ marks, isTriplet, at }: Note, isRun: boolean): string {
    // Numbering slurs by voice keeps those that overlap in different voices apart.
    const slurs = marks.split('').map((mark) => {
      const type = { '(': 'start', ')': 'stop' }[mark];
      return type ? `<slur type="${type}" number="${this.voice}"/>` : '';
    });
    // Position within the beat in triplet eighths of 8 units: a note at 40 gives 16 / 8 = 2, the
    // last of its group. Groups therefore open and close with the beat.
    const third = (at % QUARTER) / 8;
    const articulations = marks
      .split('')
      .map((mark) => ARTICULATIONS[mark] ?? '')
      .join('');
    return (
      slurs.join('') +
      (isTriplet && third === 0 ? `<tuplet type="start" bracket="no"${isRun ? ' show-number="none"' : ''}/>` : '') +
      (isTriplet && third === 2 ? '<tuplet type="stop"/>' : '') +
      (marks.includes('+') ? '<ornaments><trill-mark/></ornaments>' : '') +
      (articulations && tag('articulations', articulations)) +
      (marks.includes('@') ? '<fermata/>' : '')
    );
  }
}

/**
 * Three eighths in the time of two: 3 * 8 units equal 2 * 12.
 */
const TRIPLET = '<time-modification><actual-notes>3</actual-notes><normal-notes>2</normal-notes></time-modification>';

/**
 * The index is the verse, so a note without a syllable in verse 1 can still have one numbered 2.
 */
const writeLyrics = ({ lyrics }: Note) =>
  lyrics
    .map((syllable, verse) =>
      syllable
        ? tag(
            'lyric',
            tag('syllabic', syllable.place) + tag('text', escapeMarkup(syllable.text)),
            `number="${verse + 1}"`,
          )
        : '',
    )
    .join('');
