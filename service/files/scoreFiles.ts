import { revision } from '../api/objects';
import { findScoreByFileName } from '../api/scoreFileNames';
import { createRouter } from '../http/request';
import { sendNotFoundPage, sendFile } from '../http/sendFile';
import { readSeedScoreFile } from '../seed/scores';
import type { ExportFormat } from './engraver/engraver';
import { getExport } from './engraver/exportCache';
import { getThumbnailPng } from './thumbnails';

export const scoreFileRoutes = createRouter();

const types = new Map<string, [file: ExportFormat | 'vlpz', type: string]>([
  ['vlpz', ['vlpz', 'application/zip']],
  ['pdf', ['pdf', 'application/pdf']],
  ['mid', ['mid', 'audio/midi']],
  ['mp3', ['mp3', 'audio/mpeg']],
  ['svg', ['sheet', 'image/svg+xml']],
]);

scoreFileRoutes.get('/files/scores/:name', async (c) => {
  const [, name = '', version, ending = ''] = /^(\w+)-(\d+)\.(\w+)$/.exec(c.req.param('name')) ?? [];
  const found = types.get(ending);
  const score = findScoreByFileName(name);
  if (!found || !score || Number(version) !== revision) return sendNotFoundPage(c);
  const [file, type] = found;
  const bytes = file === 'vlpz' ? readSeedScoreFile(score.id) : getExport({ id: score.id, file });
  return sendFile(c, await bytes, type, { 'Cache-Control': 'no-store' });
});

/** Sends a score's thumbnail. It has only one size, whatever the name requests after the "@". */
scoreFileRoutes.get('/thumbs/:name', async (c) => {
  const score = findScoreByFileName(c.req.param('name').split('@')[0]!);
  const picture = score && (await getThumbnailPng(score.id));
  if (!picture) return sendNotFoundPage(c);
  return c.body(picture, 200, { 'Content-Type': 'image/png', 'Cache-Control': 'private, max-age=3600' });
});
