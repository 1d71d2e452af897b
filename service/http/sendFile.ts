import type { Call } from './request';

/** Sends a file, or only the range that is requested, such as `bytes=0-99`, `bytes=100-` or `bytes=-50`. */
export function sendFile(c: Call, file: Uint8Array, type: string, headers: Record<string, string> = {}): Response {
  const bytes = file as Uint8Array<ArrayBuffer>; // never a SharedArrayBuffer
  const commonHeaders = { 'Content-Type': type, 'Accept-Ranges': 'bytes', ...headers };
  const size = bytes.length;
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(c.req.header('Range') ?? '') ?? [];
  if (!from && !to) return new Response(bytes, { headers: { ...commonHeaders, 'Content-Length': String(size) } });

  const firstIndex = from ? Number(from) : Math.max(0, size - Number(to));
  const lastIndex = from && to ? Math.min(Number(to), size - 1) : size - 1;
  if (firstIndex > lastIndex) {
    return new Response(null, { status: 416, headers: { ...commonHeaders, 'Content-Range': `bytes */${size}` } });
  }
  return new Response(bytes.subarray(firstIndex, lastIndex + 1), {
    status: 206,
    headers: {
      ...commonHeaders,
      'Content-Length': String(lastIndex - firstIndex + 1),
      'Content-Range': `bytes ${firstIndex}-${lastIndex}/${size}`,
    },
  });
}

/** Sends a 404 as a web page, for URLs that users can open in a browser. */
export const sendNotFoundPage = (c: Call) =>
  c.html(
    '<!doctype html><meta charset="utf-8"><title>Not found</title><h1>Page not found</h1><p>Check the address and try again.</p>',
    404,
  );
