/** Videos and sheet music of lessons. All videos repeat the same 20 seconds for the duration of the lesson. */

import { readFile } from 'node:fs/promises';
import { findMaterial } from '../api/courses/courses';
import { createRouter } from '../http/request';
import { sendNotFoundPage, sendFile } from '../http/sendFile';
import { getExport } from './engraver/exportCache';

export const courseFileRoutes = createRouter();

const VIDEO_SECONDS = 20;
const PLAYLIST_TYPE = 'application/vnd.apple.mpegurl';

/** Most browsers choose H.264 (`avc1`), and Safari 15 and 16 can't play anything else. Some browsers only play VP9. */
const masterPlaylist = `#EXTM3U
#EXT-X-STREAM-INF:BANDWIDTH=180000,RESOLUTION=640x360,CODECS="vp09.00.30.08,opus"
360.m3u8
#EXT-X-STREAM-INF:BANDWIDTH=290000,RESOLUTION=1280x720,CODECS="vp09.00.31.08,opus"
720.m3u8
#EXT-X-STREAM-INF:BANDWIDTH=140000,RESOLUTION=640x360,CODECS="avc1.64001f,mp4a.40.2"
360-h264.m3u8
#EXT-X-STREAM-INF:BANDWIDTH=230000,RESOLUTION=1280x720,CODECS="avc1.64001f,mp4a.40.2"
720-h264.m3u8
`;

/** Repeats the segments of a playlist until it lasts for the given time. */
function repeatSegments(playlist: string, seconds: number): string {
  const start = playlist.indexOf('#EXTINF');
  const end = playlist.indexOf('#EXT-X-ENDLIST');
  const repetitions = Array<string>(Math.ceil(seconds / VIDEO_SECONDS)).fill(playlist.slice(start, end));
  return playlist.slice(0, start) + repetitions.join('#EXT-X-DISCONTINUITY\n') + playlist.slice(end);
}

courseFileRoutes.get('/files/courses/:material/:file', async (c) => {
  const { material: id, file } = c.req.param();
  const { material, lesson } = findMaterial(Number(id)) ?? {};
  if (!material || !lesson) return sendNotFoundPage(c);
  if (material.score) {
    if (file !== 'file.pdf') return sendNotFoundPage(c);
    return sendFile(c, await getExport({ id: material.score, format: 'pdf' }), 'application/pdf');
  }
  if (file === 'index.m3u8') return c.body(masterPlaylist, 200, { 'Content-Type': PLAYLIST_TYPE });
  if (!/^(360|720)(-h264)?\.(m3u8|m4s)$/.test(file)) return sendNotFoundPage(c);
  const bytes = await readFile(`service/seed/lesson/${file}`);
  if (file.endsWith('.m4s')) return sendFile(c, bytes, 'video/mp4');
  return c.body(repeatSegments(bytes.toString(), lesson.duration), 200, { 'Content-Type': PLAYLIST_TYPE });
});
