/**
 * Reads and writes score files. A `.vlpz` file is a zip like `.mxl`: its META-INF/container.xml names a MusicXML file.
 * Plain MusicXML can be read, too. Don't trust the content, since files can come from anybody.
 */

import { strToU8, Unzip, UnzipInflate, zipSync } from 'fflate';
import { findAllAtPath, parseXml } from './xml';

/** Maximum size of a score in bytes, packed or unpacked. Without it, a small file could fill the memory. */
export const MAX_SCORE_SIZE = 64 * 2 ** 20;
/** Number of bytes to unpack at a time. They can grow to 32 MB at most before the size limit is checked. */
const SLICE_SIZE = 2 ** 15;
const CONTAINER = 'META-INF/container.xml';

export function packScoreFile(xml: string): Uint8Array<ArrayBuffer> {
  const containerXml =
    '<?xml version="1.0"?><container><rootfiles><rootfile full-path="score.musicxml"/></rootfiles></container>';
  // With a fixed date, the same score always gives the same bytes.
  return zipSync(
    { [CONTAINER]: strToU8(containerXml), 'score.musicxml': strToU8(xml) },
    { level: 6, mtime: '1990-01-01T12:00:00' },
  );
}

/** Returns the text of a score file, without checking that it's a score. Throws if the zip is broken or malicious. */
export function readScoreFile(bytes: Uint8Array): string {
  const isZip = bytes[0] === 0x50 && bytes[1] === 0x4b;
  return decodeText(isZip ? readRootFile(bytes) : bytes);
}

function readRootFile(bytes: Uint8Array): Uint8Array {
  const fileByPath = unpackXml(bytes);
  const container = fileByPath.get(CONTAINER);
  const rootPath =
    container && findAllAtPath(parseXml(decodeText(container)), 'rootfiles', 'rootfile')[0]?.attributes['full-path'];
  const rootFile =
    (rootPath && fileByPath.get(rootPath)) ?? [...fileByPath].find(([name]) => !name.startsWith('META-INF/'))?.[1];
  if (!rootFile) throw new Error('no score in the file');
  return rootFile;
}

/** Unpacks the XML files of an archive. Also limits the actual size, since the declared size can be wrong. */
function unpackXml(bytes: Uint8Array): Map<string, Uint8Array> {
  const fileByPath = new Map<string, Uint8Array>();
  let [declaredSize, unpackedSize] = [0, 0];
  const unzipper = new Unzip((file) => {
    if (/^[/\\]|^\w:|(^|[/\\])\.\.([/\\]|$)/.test(file.name)) throw new Error('a path leaves the score file');
    if (!/\.(musicxml|xml)$/i.test(file.name)) return;
    declaredSize += file.originalSize ?? 0;
    if (declaredSize > MAX_SCORE_SIZE) throw new Error('the score is too large');
    const chunks: Uint8Array[] = [];
    file.ondata = (error, chunk, isLast) => {
      if (error) throw error;
      unpackedSize += chunk.length;
      if (unpackedSize > MAX_SCORE_SIZE) throw new Error('the score is too large');
      chunks.push(chunk);
      if (isLast) fileByPath.set(file.name, joinBytes(chunks));
    };
    file.start();
  });
  unzipper.register(UnzipInflate);
  for (let offset = 0; offset < bytes.length; offset += SLICE_SIZE)
    unzipper.push(bytes.subarray(offset, offset + SLICE_SIZE), offset + SLICE_SIZE >= bytes.length);
  return fileByPath;
}

function decodeText(bytes: Uint8Array): string {
  if (bytes.length > MAX_SCORE_SIZE) throw new Error('the score is too large');
  try {
    return new TextDecoder(detectEncoding(bytes), { fatal: true }).decode(bytes);
  } catch {
    // Some older programs write text in the system's encoding, whatever they declare.
    return new TextDecoder('windows-1252').decode(bytes);
  }
}

/**
 * Detects UTF-16 by the first two bytes, even without a byte order mark. Otherwise, returns the declared encoding, or
 * UTF-8 if there is none or if UTF-16 is declared by mistake.
 */
function detectEncoding(bytes: Uint8Array): string {
  const firstTwoBytes = (bytes[0] ?? 0) * 256 + (bytes[1] ?? 0);
  if (firstTwoBytes === 0xfeff || firstTwoBytes === 0x003c) return 'utf-16be';
  if (firstTwoBytes === 0xfffe || firstTwoBytes === 0x3c00) return 'utf-16le';
  const declaredEncoding = /^<\?xml[^>]*encoding\s*=\s*["']([\w-]+)/.exec(
    String.fromCharCode(...bytes.subarray(0, 100)),
  )?.[1];
  return declaredEncoding && !/^utf/i.test(declaredEncoding) ? declaredEncoding : 'utf-8';
}

export function joinBytes(chunks: ArrayLike<number>[]): Uint8Array<ArrayBuffer> {
  const joinedBytes = new Uint8Array(chunks.reduce((sum, chunk) => sum + chunk.length, 0));
  let offset = 0;
  for (const chunk of chunks) {
    joinedBytes.set(chunk, offset);
    offset += chunk.length;
  }
  return joinedBytes;
}
