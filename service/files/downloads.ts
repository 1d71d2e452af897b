/** What the app fetches once: the big soundfont, and a font for scripts that its own fonts lack. */

import { readFile } from 'node:fs/promises';
import { zipSync } from 'fflate';
import { sendSlowly } from '../http/faults';
import { router } from '../http/request';
import { sendFile } from '../http/sendFile';

export const downloads = router();

/** Long enough to see the progress, and to change one's mind. */
const SECONDS = 4;

let archive: Promise<Uint8Array> | undefined;

async function packSoundfont() {
  const soundfont = await readFile('assets/default_font.sf2');
  return zipSync({ 'Vellora_General.sf2': soundfont }, { level: 0, mtime: '2020-01-01T00:00:00' });
}

downloads.get('/static/vellora/soundfont/original/Vellora_General.sf2.zip', async (c) => {
  const bytes = await (archive ??= packSoundfont());
  return sendSlowly(c, sendFile(c, bytes, 'application/zip'), { rate: bytes.length / SECONDS });
});

downloads.get('/fonts/v1/SourceHanSerif-VF.otf.ttc', async (c) =>
  sendFile(c, await readFile('service/seed/fonts/zen-old-mincho-kana.woff2'), 'font/woff2'),
);
