/**
 * Generates sample scores to warm up the notation, for tests and for the playground. The same options always give the
 * same score.
 */

const STEPS = ['C', 'D', 'E', 'F', 'G', 'A', 'B'];
/**
 * Number of duration units in a quarter. LENGTHS is written in these units, so both have to change
 * together: a 16th is 12 / 4 = 3.
 */
const DIVISIONS = 12;
/** Rhythms to choose from, as note types. Each row lasts four quarters. */
const RHYTHMS = [
  ['quarter', 'quarter', 'half'],
  ['eighth', 'eighth', 'quarter', 'quarter', 'eighth', 'eighth'],
  ['16th', '16th', '16th', '16th', 'quarter', 'eighth', 'eighth', 'quarter'],
  ['half', 'eighth', 'eighth', 'eighth', 'eighth'],
];
/**
 * Each row of RHYTHMS has to add up to 48 units, or the staves of a bar drift apart. The second
 * row, for example, gives 6 + 6 + 12 + 12 + 6 + 6 = 48.
 */
const LENGTHS: Record<string, number> = { '16th': 3, eighth: 6, quarter: 12, half: 24 };

export const PIANO_INSTRUMENT = { name: 'Piano', program: 1, clefs: ['G2', 'F4'] };
export const QUARTET_INSTRUMENTS = [
  { name: 'Violin I', program: 41, clefs: ['G2'] },
  { name: 'Violin II', program: 41, clefs: ['G2'] },
  { name: 'Viola', program: 42, clefs: ['C3'] },
  { name: 'Violoncello', program: 43, clefs: ['F4'] },
];
/**
 * Counts seven steps per octave, so 30 is E4: 30 % 7 = 2 picks E, and 30 / 7 rounds down to octave
 * 4.
 */
const LOWEST: Record<string, number> = { G2: 30, C3: 25, F4: 18 }; // lowest note for each clef, in steps above C0

interface SampleScore {
  title?: string;
  bars: number;
  parts?: typeof QUARTET_INSTRUMENTS;
  /** In quarter notes per minute. */
  tempo?: number;
  /** Whether a slur connects each pair of bars. */
  hasSlurs?: boolean;
}

export function createSampleScoreXml({
  title = 'Study',
  bars,
  parts = [PIANO_INSTRUMENT],
  tempo = 120,
  hasSlurs,
}: SampleScore): string {
  // All parts and bars draw from this one generator, so the order of the calls decides the notes.
  // The fixed seed makes them repeatable.
  const random = createRandomGenerator(7);
  const partEntries = parts.map(
    ({ name, program }, i) =>
      `<score-part id="P${i + 1}"><part-name>${name}</part-name><midi-instrument id="I${i + 1}"><midi-program>${program}</midi-program></midi-instrument></score-part>`,
  );
  const partElements = parts.map(({ clefs }, partIndex) => {
    const measures = Array.from({ length: bars }, (_, barIndex) => {
      const staves = clefs.map((clef, staffIndex) => createNotesXml(random, LOWEST[clef] ?? 30, staffIndex + 1));
      const openingXml = barIndex ? '' : createAttributesXml(clefs) + (partIndex ? '' : createTempoMarkXml(tempo));
      // Each staff fills the whole bar, so the position has to go back 48 units before the next
      // staff starts. With a single staff, nothing is joined and no backup is written.
      const notesXml = staves.join(`<backup><duration>${4 * DIVISIONS}</duration></backup>`);
      // The slur goes on the first note of the bar only, because replacing a plain string stops
      // after one match.
      return `<measure number="${barIndex + 1}">${openingXml}${hasSlurs ? withSlur(notesXml, barIndex) : notesXml}</measure>`;
    });
    return `<part id="P${partIndex + 1}">${measures.join('')}</part>`;
  });
  return (
    `<score-partwise version="4.0"><work><work-title>${title}</work-title></work>` +
    `<identification><creator type="composer">Made by rule</creator></identification>` +
    `<part-list>${partEntries.join('')}</part-list>${partElements.join('')}</score-partwise>`
  );
}

function createNotesXml(random: (limit: number) => number, lowest: number, staffNumber: number): string {
  let stepsAboveC0 = lowest + 4;
  return RHYTHMS[random(RHYTHMS.length)]!.map((type) => {
    // Moves by -2 to 2 steps and stays within ten steps from the lowest note. In the G2 clef, the
    // melody starts from 34 and can't leave 30 to 39.
    stepsAboveC0 = Math.max(lowest, Math.min(lowest + 9, stepsAboveC0 + random(5) - 2));
    const pitchXml = `<pitch><step>${STEPS[stepsAboveC0 % 7]}</step><octave>${Math.floor(stepsAboveC0 / 7)}</octave></pitch>`;
    return `<note>${pitchXml}<duration>${LENGTHS[type]}</duration><voice>${staffNumber}</voice><type>${type}</type><staff>${staffNumber}</staff></note>`;
  }).join('');
}

/** Starts a slur in the first bar of each pair and ends it in the second. */
const withSlur = (notesXml: string, barIndex: number) =>
  notesXml.replace('</note>', `<notations><slur type="${barIndex % 2 ? 'stop' : 'start'}"/></notations></note>`);

function createAttributesXml(clefs: string[]): string {
  const clefElements = clefs.map(
    (clef, i) => `<clef number="${i + 1}"><sign>${clef[0]}</sign><line>${clef[1]}</line></clef>`,
  );
  return (
    `<attributes><divisions>${DIVISIONS}</divisions><key><fifths>0</fifths></key><time><beats>4</beats><beat-type>4</beat-type></time>` +
    `<staves>${clefs.length}</staves>${clefElements.join('')}</attributes>`
  );
}

const createTempoMarkXml = (tempo: number) =>
  `<direction placement="above"><direction-type><metronome><beat-unit>quarter</beat-unit><per-minute>${tempo}</per-minute></metronome></direction-type>` +
  `<sound tempo="${tempo}"/></direction>`;

function createRandomGenerator(seed: number) {
  return (limit: number) => {
    // The mask keeps the seed between 0 and 2^31 - 1, so the remainder below is never negative and
    // can serve as an index.
    seed = (seed * 1103515245 + 12345) & 0x7fffffff;
    // Drops the lowest eight bits, which are the least random ones in this kind of generator.
    return (seed >> 8) % limit;
  };
}
