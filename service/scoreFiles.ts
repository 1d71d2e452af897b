/*
 * Serves the files of scores and their thumbnails. Both routes take the score's id from the name
 * in the URL, answer with `missingPage` if the score isn't in `state`, and otherwise await the
 * bytes from `scoreFile` and pass them to `sendFile`. Score files also have a version in their
 * URL, which must match `revision`; thumbnails have none, and the two differ in how long clients
 * may cache them.
 */
import type { ScoreFile } from './engraver';
import { router } from './http/request';
import { missingPage, sendFile } from './http/sendFile';
import { revision } from './objects';
import { state } from './state';
import { scoreFile } from './workshop';

export const scoreFiles = router();

/**
 * Maps the ending in a URL to the file to request and its Content-Type. An ending that isn't a key
 * here leads to `missingPage`, so a new format needs an entry.
 */
const types = new Map<string, [file: ScoreFile, type: string]>([
  ['vlpz', ['vlpz', 'application/zip']],
  ['pdf', ['pdf', 'application/pdf']],
  ['mid', ['mid', 'audio/midi']],
  ['mp3', ['mp3', 'audio/mpeg']],
]);

scoreFiles.get('/files/scores/:name', async (c) => {
  // "12-3.pdf" gives the id "12", the version "3" and the ending "pdf". If a name doesn't match,
  // the ending is "", which isn't in `types`, so the check below turns it down.
  const [, id, version, ending = ''] = /^(\d+)-(\d+)\.(\w+)$/.exec(c.req.param('name')) ?? [];
  const found = types.get(ending);
  // With revision 3, "12-3.pdf" is served but "12-2.pdf" isn't, so links from another revision
  // stop working. These checks come before `scoreFile`, which is called only for known scores.
  if (!found || Number(version) !== revision || !state.scores.has(Number(id))) return missingPage(c);
  const [file, type] = found;
  return sendFile(c, await scoreFile({ id: Number(id), file }), type, { 'Cache-Control': 'no-store' });
});

/** One picture for a score, whatever size stands behind the "@": it is drawn in lines. */
scoreFiles.get('/thumbs/:name', async (c) => {
  const id = Number(c.req.param('name').split('@')[0]);
  if (!state.scores.has(id)) return missingPage(c);
  // The reply is an SVG whatever ending the URL has. Clients can reuse it for an hour without
  // asking again, so a changed picture may show up that much later.
  return sendFile(c, await scoreFile({ id, file: 'thumbnail' }), 'image/svg+xml', { 'Cache-Control': 'max-age=3600' });
});
