import type { Call } from './request';

/** Parses a range such as `bytes=0-99`, `bytes=100-` or `bytes=-50`. Returns undefined if it's outside the file. */
function readRange(range: string, size: number): [first: number, last: number] | undefined {
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(range) ?? [];
  const first = from ? Number(from) : Math.max(0, size - Number(to));
  const last = from && to ? Math.min(Number(to), size - 1) : size - 1;
  return first <= last ? [first, last] : undefined;
}

/** Sends a file, or only the range that is requested. */
export function sendFile(c: Call, file: Uint8Array, type: string, headers: Record<string, string> = {}): Response {
  const range = c.req.header('Range');
  const bytes = file as Uint8Array<ArrayBuffer>; // never a SharedArrayBuffer
  const common = { 'Content-Type': type, 'Accept-Ranges': 'bytes', ...headers };
  const size = bytes.length;
  if (!range || !/^bytes=(\d+-\d*|-\d+)$/.test(range)) {
    return new Response(bytes, { headers: { ...common, 'Content-Length': String(size) } });
  }
  const found = readRange(range, size);
  if (!found) return new Response(null, { status: 416, headers: { ...common, 'Content-Range': `bytes */${size}` } });
  const [first, last] = found;
  return new Response(bytes.subarray(first, last + 1), {
    status: 206,
    headers: {
      ...common,
      'Content-Length': String(last - first + 1),
      'Content-Range': `bytes ${first}-${last}/${size}`,
    },
  });
}

/** Sends a 404 as a web page, for URLs that users can open in a browser. */
export const sendNotFoundPage = (c: Call) =>
  c.html(
    '<!doctype html><meta charset="utf-8"><title>Not found</title><h1>Page not found</h1><p>Check the address and try again.</p>',
    404,
  );
