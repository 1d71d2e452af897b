import { revision } from '../api/objects';
import { router } from '../http/request';
import { missingPage, sendFile } from '../http/sendFile';
import { state } from '../state/state';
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
  const [, id, version, ending = ''] = /^(\d+)-(\d+)\.(\w+)$/.exec(c.req.param('name')) ?? [];
  const found = types.get(ending);
  if (!found || Number(version) !== revision || !state.scores.has(Number(id))) return missingPage(c);
  const [file, type] = found;
  return sendFile(c, await scoreFile({ id: Number(id), file }), type, { 'Cache-Control': 'no-store' });
});

/** One picture for a score, whatever size stands behind the "@": it is drawn in lines. */
scoreFiles.get('/thumbs/:name', (c) => {
  const id = Number(c.req.param('name').split('@')[0]);
  const drawing = state.scores.has(id) && thumbnailOf(id);
  if (!drawing) return missingPage(c);
  return c.body(drawing, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' });
});
