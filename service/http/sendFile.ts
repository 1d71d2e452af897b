import type { Call } from './request';

/** `bytes=0-99`, `bytes=100-`, `bytes=-50`: the first and last byte wanted; undefined when the file has none of them. */
function readRange(range: string, size: number): [first: number, last: number] | undefined {
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(range) ?? [];
  const first = from ? Number(from) : Math.max(0, size - Number(to));
  const last = from && to ? Math.min(Number(to), size - 1) : size - 1;
  return first <= last ? [first, last] : undefined;
}

/** Sends a file, or the one range of it that the request asks for. */
export function sendFile(
  c: Call,
  file: Uint8Array,
  type: string,
  headers: Record<string, string> = {},
  range = c.req.header('Range'),
): Response {
  const bytes = file as Uint8Array<ArrayBuffer>; // none is shared between threads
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

/** For paths that people may open in a browser. */
export const sendNotFoundPage = (c: Call) =>
  c.html(
    '<!doctype html><meta charset="utf-8"><title>Not found</title><h1>Nothing here</h1><p>This page has left the stand.</p>',
    404,
  );
