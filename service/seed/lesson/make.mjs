// Creates the video that all lessons share: eight bars whose notes light up while they sound.
// Run it with `node service/seed/lesson/make.mjs`. It needs ffmpeg.

import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import sharp from 'sharp';
import * as verovio from 'verovio/esm';
import createModule from 'verovio/wasm';
import { runnerImport } from 'vite';

/**
 * These give 20 × 25 = 500 pictures. The key frame interval of 100 in the stream options is 4
 * seconds at this rate, the same as `-hls_time`, so change them together.
 */
const [WIDTH, HEIGHT, FPS, SECONDS] = [1280, 720, 25, 20];
/** Silence before the first note, in seconds. */
const LEAD = 1;
/**
 * Seconds that a note takes to go dark. One that ends at 3 s starts to fade at 2.96 s, has a
 * brightness of about 0.91 at 3 s, and reaches 0 at 3.41 s.
 */
const FADE = 0.45;
const INK = '#180036';
const COLORS = ['#6B5DFE', '#E2705F']; // right hand, left hand

/**
 * Resolves paths from the folder of this script, so that it can be started from anywhere.
 */
const resolvePath = (path) => fileURLToPath(new URL(path, import.meta.url));
const { engrave, createWavFile } = (await runnerImport(resolvePath('../../../platform/engine/files.ts'))).module;
const xml = readFileSync(resolvePath('minuet.musicxml'), 'utf8');

const toolkit = new verovio.VerovioToolkit(await createModule());
// The page has the same proportions as the box for the score in `drawFrame`: 1990 × 800, scaled by
// 0.6, is 1194 × 480. `svgViewBox` lets the drawing scale to that box.
toolkit.setOptions({
  pageWidth: 1990,
  pageHeight: 800,
  pageMarginTop: 40,
  pageMarginBottom: 40,
  pageMarginLeft: 30,
  pageMarginRight: 30,
  header: 'none',
  footer: 'none',
  breaks: 'encoded',
  spacingStaff: 5,
  spacingSystem: 7,
  staffLineWidth: 0.2,
  minLastJustification: 0,
  svgViewBox: true,
});
toolkit.loadData(xml);
/**
 * Only the first page is drawn, so all the music has to fit on it.
 */
const drawing = toolkit.renderToSVG(1).replace(/<text[\s\S]*?<\/text>/g, '');

/** Ids of the notes for the left hand, which are in every second staff. */
const leftHandNoteIds = new Set(
  drawing
    .split('class="staff"')
    .slice(1)
    .filter((_staff, i) => i % 2)
    .flatMap((staff) => [...staff.matchAll(/<g id="([^"]+)" class="note"/g)].map(([, id]) => id)),
);
/**
 * The ids link each note's times to its group in `drawing`, so both must come from the same
 * `loadData` call.
 */
const notes = toolkit.renderToTimemap().flatMap(({ on = [] }) =>
  on.map((id) => {
    // Times are in milliseconds from the start of the music. A note at 1500 that lasts 500 is lit
    // from 2.5 to 3 s, as `LEAD` moves it by a second. The sound gets the same delay from
    // `adelay`.
    const { pitch, time, duration } = toolkit.getMIDIValuesForElement(id);
    return {
      id,
      pitch,
      hand: leftHandNoteIds.has(id) ? 1 : 0,
      startTime: LEAD + time / 1000,
      endTime: LEAD + (time + duration) / 1000,
    };
  }),
);

/** Returns the brightness of a note: 1 while it sounds, then fading to 0. */
const getBrightness = ({ startTime, endTime }, now) =>
  now < startTime ? 0 : now < endTime - 0.04 ? 1 : Math.max(0, 1 - (now - endTime + 0.04) / FADE);

/**
 * Mixes two colours of the form `#RRGGBB`, channel by channel. A share of 0 gives `from` and 1
 * gives `to`; white and `#6B5DFE` at 0.5 give `#b5aeff`. The padding keeps two digits for values
 * below 16.
 */
function mixColors(from, to, share) {
  const parseColor = (color) => [1, 3, 5].map((i) => Number.parseInt(color.slice(i, i + 2), 16));
  const [a, b] = [parseColor(from), parseColor(to)];
  return `#${a
    .map((value, i) =>
      Math.round(value + (b[i] - value) * share)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`;
}

/**
 * MIDI pitches of the outermost keys, G2 and G5. Both are white, which gives 22 white keys across
 * the width. A note beyond them would light up in the score but have no key.
 */
const [LOWEST, HIGHEST] = [43, 79];
const isBlack = (pitch) => [1, 3, 6, 8, 10].includes(pitch % 12);
const keys = Array.from({ length: HIGHEST - LOWEST + 1 }, (_, i) => LOWEST + i);
const whiteKeys = keys.filter((pitch) => !isBlack(pitch));

function drawKeyboard(noteByPitch) {
  const [left, top, height] = [60, 548, 152];
  const keyWidth = (WIDTH - 2 * left) / whiteKeys.length;
  const getFill = (pitch, defaultColor) =>
    noteByPitch.has(pitch)
      ? mixColors(defaultColor, COLORS[noteByPitch.get(pitch).hand], noteByPitch.get(pitch).light)
      : defaultColor;
  const whiteRectangles = whiteKeys.map(
    (pitch, i) =>
      `<rect x="${left + i * keyWidth + 1.5}" y="${top}" width="${keyWidth - 3}" height="${height}" rx="6" fill="${getFill(pitch, '#FFFFFF')}" stroke="#D9D3EA"/>`,
  );
  // A black key is centred on the line between two white ones, found by counting the white keys
  // below it. Pitch 44 has one, so its centre is one key width from the left edge.
  const blackRectangles = keys.filter(isBlack).map((pitch) => {
    const x = left + whiteKeys.filter((other) => other < pitch).length * keyWidth;
    return `<rect x="${x - keyWidth * 0.3}" y="${top - 2}" width="${keyWidth * 0.6}" height="${height * 0.6}" rx="5" fill="${getFill(pitch, INK)}"/>`;
  });
  // Black keys come last because SVG paints later shapes over earlier ones.
  return whiteRectangles.join('') + blackRectangles.join('');
}

/**
 * Returns the whole picture for a time in seconds. It starts from the unlit `drawing` at each
 * call, so frames don't depend on each other and can be drawn in any order.
 */
function drawFrame(now) {
  const litNotes = notes.map((note) => ({ ...note, light: getBrightness(note, now) })).filter(({ light }) => light > 0);
  let scoreSvg = drawing;
  for (const { id, hand, light } of litNotes) {
    const color = mixColors(INK, COLORS[hand], light);
    scoreSvg = scoreSvg.replace(
      `<g id="${id}" class="note"`,
      `<g id="${id}" class="note" color="${color}" fill="${color}" stroke="${color}"`,
    );
  }
  // The map keeps the last note for a pitch, so sorting by brightness lets a newly struck note win
  // over one that still fades on the same key.
  const noteByPitch = new Map(litNotes.sort((a, b) => a.light - b.light).map((note) => [note.pitch, note]));
  return `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${WIDTH}" height="${HEIGHT}">
    <rect width="100%" height="100%" fill="#EDE9FB"/><rect x="30" y="26" width="1220" height="496" rx="26" fill="#FFFFFF"/>
    <g color="${INK}" fill="${INK}"><svg x="43" y="34" width="1194" height="480">${scoreSvg}</svg></g>${drawKeyboard(noteByPitch)}</svg>`;
}

// With a time as argument, such as `3.5`, saves just that frame as `lesson.png` in the system's
// temporary folder and skips the video.
if (process.argv[2]) {
  await sharp(Buffer.from(drawFrame(Number(process.argv[2]))))
    .png()
    .toFile(join(tmpdir(), 'lesson.png'));
  process.exit();
}

const folder = mkdtempSync(join(tmpdir(), 'lesson-'));
const soundPath = join(folder, 'sound.wav');
writeFileSync(soundPath, await createWavFile(await engrave(xml)));

/**
 * Splits at any white space, so options can span lines. Values that may contain spaces, such as
 * `soundPath`, have to be passed as separate arguments.
 */
const splitOptions = (options) => options.trim().split(/\s+/);

const VP9 = '-c:v libvpx-vp9 -crf 36 -b:v 0 -row-mt 1 -cpu-used 2 -c:a libopus';
/** Has no B-frames, which delay the first picture. Players would stop there each time that a lesson repeats the video. */
const H264 = '-c:v libx264 -profile:v high -level 3.1 -crf 28 -preset slow -bf 0 -sc_threshold 0 -c:a aac';

/** Returns the ffmpeg options for a stream: a playlist, and one file with all its segments. */
const createStreamOptions = (name, format, audioBitrate) =>
  splitOptions(`
    -map [v${name}] -map [a${name}] ${format} -b:a ${audioBitrate} -g 100 -keyint_min 100 -pix_fmt yuv420p
    -t ${SECONDS} -strict -2
    -f hls -hls_time 4 -hls_playlist_type vod -hls_segment_type fmp4 -hls_flags single_file
    -hls_segment_filename ${name}.m4s ${name}.m3u8`);
/**
 * Raw video has no header, so size, rate and pixel format here must match what the loop below
 * writes. `apad` adds endless silence after the music, and `-t` ends each stream.
 */
const ffmpeg = spawn(
  'ffmpeg',
  [
    ...splitOptions(`-loglevel error -y -f rawvideo -pix_fmt rgb24 -s ${WIDTH}x${HEIGHT} -r ${FPS} -i -`),
    '-i',
    soundPath,
    '-filter_complex',
    `[0:v]split=3[v720][v720-h264][v];[v]scale=640:360:flags=lanczos,split[v360][v360-h264];
    [1:a]aresample=48000,adelay=${LEAD * 1000}:all=1,apad,asplit=4[a720][a720-h264][a360][a360-h264]`,
    ...createStreamOptions('360', VP9, '48k'),
    ...createStreamOptions('720', VP9, '80k'),
    ...createStreamOptions('360-h264', H264, '64k'),
    ...createStreamOptions('720-h264', H264, '96k'),
  ],
  { cwd: resolvePath('.'), stdio: ['pipe', 'inherit', 'inherit'] },
);
/**
 * Listens before the first picture is sent, so that an early exit isn't missed.
 */
const exitPromise = once(ffmpeg, 'exit');
for (let i = 0; i < SECONDS * FPS; i++) {
  // `rgb24` has three bytes per pixel. A fourth for alpha would shift everything after the first
  // pixel.
  const pixels = await sharp(Buffer.from(drawFrame(i / FPS)))
    .removeAlpha()
    .raw()
    .toBuffer();
  // Waits while the pipe is full. A frame takes about 2.8 MB, so all 500 could otherwise pile up
  // to 1.4 GB in memory.
  if (!ffmpeg.stdin.write(pixels)) await once(ffmpeg.stdin, 'drain');
}
ffmpeg.stdin.end();
// ffmpeg reads the sound from the temporary folder, which must therefore stay until it has exited.
await exitPromise;
rmSync(folder, { recursive: true });
