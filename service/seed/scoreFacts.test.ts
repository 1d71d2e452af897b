/*
 * Proofreads the named pieces and the music of the seed scores, and compares measured facts about
 * the scores with a stored JSON file. Engraving is skipped where possible: a score whose MusicXML
 * still has the stored hash keeps its known facts.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { engrave } from '@platform/engine/files';
import { writeMusicXml } from './music/musicXml';
import type { Piece } from './music/notation';
import { loadPiece, getPieceNames } from './music/pieces';
import { proofread } from './music/proofread';
import facts from './scoreFacts.json';
import { buildScorePiece } from './scorePiece';
import { allSeedScores } from './scores';

type Facts = { notes: string; parts: string[]; key: string; measures: number; pages: number; duration: number };
const known: Partial<Record<string, Facts>> = facts;

/**
 * Indexed by fifths + 7, from seven flats to seven sharps: one sharp is index 8, which gives "G
 * major, E minor".
 */
const majors = ['C♭', 'G♭', 'D♭', 'A♭', 'E♭', 'B♭', 'F', 'C', 'G', 'D', 'A', 'E', 'B', 'F♯', 'C♯'];
const minors = ['A♭', 'E♭', 'B♭', 'F', 'C', 'G', 'D', 'A', 'E', 'B', 'F♯', 'C♯', 'G♯', 'D♯', 'A♯'];

async function measure({ parts, fifths }: Piece, xml: string): Promise<Omit<Facts, 'notes'>> {
  const { pages, measures, duration } = await engrave(xml);
  return {
    parts: parts.map((part) => part.key),
    key: `${majors[fifths + 7]} major, ${minors[fifths + 7]} minor`,
    measures,
    pages: pages.length,
    duration: Math.round(duration),
  };
}

test.each(getPieceNames())('the music of %s has no mistakes', (name) => {
  expect(proofread(loadPiece(name))).toEqual([]);
});

/** After a change to the music, run `npx vitest run service/seed -u` to update the facts. */
test('the stored facts about every score match its music', { timeout: 600_000 }, async () => {
  const lines: string[] = [];
  for (const score of allSeedScores) {
    const piece = buildScorePiece(score);
    expect(proofread(piece), score.title).toEqual([]);
    const xml = writeMusicXml(piece);
    const notes = createHash('sha1').update(xml).digest('hex').slice(0, 8);
    // Picks ids such as 1041, because 1041 % 80 is 1.
    const isSample = score.id % 80 === 1; // always measured again, since the engraver can change, too
    const before = known[score.id];
    // A new score, a changed hash or a sample leads to a fresh measurement.
    const found = before?.notes === notes && !isSample ? before : { notes, ...(await measure(piece, xml)) };
    lines.push(`"${score.id}": ${JSON.stringify(found)}`);
  }
  // The JSON is put together by hand to keep one score per line.
  await expect(`{\n${lines.join(',\n')}\n}\n`).toMatchFileSnapshot('./scoreFacts.json');
});
