import { revision } from '../api/objects';
import { scoreNamed } from '../api/scoreFileNames';
import { router } from '../http/request';
import { missingPage, sendFile } from '../http/sendFile';
import type { ScoreFile } from './engraver/engraver';
import { scoreFile } from './engraver/workshop';
import { thumbnailOf } from './thumbnails';

export const scoreFiles = router();

const types = new Map<string, [file: ScoreFile, type: string]>([
  ['vlpz', ['vlpz', 'application/zip']],
  ['pdf', ['pdf', 'application/pdf']],
  ['mid', ['mid', 'audio/midi']],
  ['mp3', ['mp3', 'audio/mpeg']],
  ['svg', ['sheet', 'image/svg+xml']],
]);

scoreFiles.get('/files/scores/:name', async (c) => {
  const [, name = '', version, ending = ''] = /^(\w+)-(\d+)\.(\w+)$/.exec(c.req.param('name')) ?? [];
  const found = types.get(ending);
  const score = scoreNamed(name);
  if (!found || !score || Number(version) !== revision) return missingPage(c);
  const [file, type] = found;
  return sendFile(c, await scoreFile({ id: score.id, file }), type, { 'Cache-Control': 'no-store' });
});

/** One picture for a score, whatever size stands behind the "@". */
scoreFiles.get('/thumbs/:name', async (c) => {
  const score = scoreNamed(c.req.param('name').split('@')[0]!);
  const picture = score && (await thumbnailOf(score.id));
  if (!picture) return missingPage(c);
  return c.body(picture, 200, { 'Content-Type': 'image/png', 'Cache-Control': 'private, max-age=3600' });
});
