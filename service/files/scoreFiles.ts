import { etag } from 'hono/etag';
import { revision } from '../api/objects';
import { findScoreByFileName } from '../api/scoreFileNames';
import { createRouter } from '../http/request';
import { sendNotFoundPage, sendFile } from '../http/sendFile';
import { readSeedScoreFile } from '../seed/scores';
import type { ExportFormat } from './engraver/engraver';
import { getExport } from './engraver/exportCache';
import { getThumbnailPng, getThumbnailSvg } from './thumbnails';

export const scoreFileRoutes = createRouter();

/** Content types by file name extension. A `vlpz` is the score file itself, and the others are created from it. */
const contentTypes: Record<ExportFormat | 'vlpz', string> = {
  vlpz: 'application/zip',
  pdf: 'application/pdf',
  mid: 'audio/midi',
  mp3: 'audio/mpeg',
  svg: 'image/svg+xml',
};
const hasContentType = (extension: string): extension is keyof typeof contentTypes =>
  Object.hasOwn(contentTypes, extension);

scoreFileRoutes.get('/files/scores/:name', async (c) => {
  const [, name = '', version, extension = ''] = /^(\w+)-(\d+)\.(\w+)$/.exec(c.req.param('name')) ?? [];
  const score = findScoreByFileName(name);
  if (!hasContentType(extension) || !score || Number(version) !== revision) return sendNotFoundPage(c);
  const filePromise =
    extension === 'vlpz' ? readSeedScoreFile(score.id) : getExport({ id: score.id, format: extension });
  return sendFile(c, await filePromise, contentTypes[extension], { 'Cache-Control': 'no-store' });
});

/** Sends a score's thumbnail. It has only one size, whatever the name requests after the "@". */
scoreFileRoutes.get('/thumbs/:name', etag(), async (c) => {
  const score = findScoreByFileName(c.req.param('name').split('@')[0]!);
  const svg = score && getThumbnailSvg(score.id);
  if (!svg) return sendNotFoundPage(c);
  // `sharp` doesn't run on some older processors and virtual machines. There, send the SVG itself.
  const png = await getThumbnailPng(score.id)?.catch(() => undefined);
  return c.body(png ?? svg, 200, {
    'Content-Type': png ? 'image/png' : 'image/svg+xml',
    'Cache-Control': 'private, max-age=3600',
  });
});
