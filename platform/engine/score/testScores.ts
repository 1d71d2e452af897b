/** Functions that create MusicXML for tests. A quarter has 12 divisions. */

/** `name` is a pitch such as "C4" or "F#5", or "r" for a rest. `extraXml` is XML to add to the note. */
export function createNoteXml(name: string, duration: number, extraXml = ''): string {
  const [, step, sharp, octave] = /^([A-G])(#?)(\d)$/.exec(name) ?? [];
  const pitchXml = `<pitch><step>${step}</step>${sharp && '<alter>1</alter>'}<octave>${octave}</octave></pitch>`;
  return `<note>${step ? pitchXml : '<rest/>'}${duration ? `<duration>${duration}</duration>` : ''}${extraXml}</note>`;
}

export const createDirectionXml = (content: string, extraXml = '') =>
  `<direction><direction-type>${content}</direction-type>${extraXml}</direction>`;

export const createMeterXml = (beats: number | string, type: number) =>
  `<attributes><time><beats>${beats}</beats><beat-type>${type}</beat-type></time></attributes>`;

export const TRIPLET_RATIO_XML =
  '<time-modification><actual-notes>3</actual-notes><normal-notes>2</normal-notes></time-modification>';

/** Each part is an array of bars. */
export function createScoreXml(...parts: string[][]): string {
  const divisionsXml = '<attributes><divisions>12</divisions></attributes>';
  const partEntries = parts.map((_, i) => `<score-part id="P${i}"><part-name>Part ${i}</part-name></score-part>`);
  const partElements = parts.map((bars, i) => {
    const measures = bars.map((barXml, n) => `<measure number="${n + 1}">${n ? '' : divisionsXml}${barXml}</measure>`);
    return `<part id="P${i}">${measures.join('')}</part>`;
  });
  return `<score-partwise><part-list>${partEntries.join('')}</part-list>${partElements.join('')}</score-partwise>`;
}
