import type { Call } from './request';

/** Splits a file into parts of 256 kB. Over HTTPS, Node would otherwise copy the whole file for each slow download. */
function toStream(bytes: Uint8Array) {
  let offset = 0;
  return new ReadableStream<Uint8Array>({
    pull(controller) {
      controller.enqueue(bytes.subarray(offset, (offset += 2 ** 18)));
      if (offset >= bytes.length) controller.close();
    },
  });
}

/** Sends a file, or only the range that is requested, such as `bytes=0-99`, `bytes=100-` or `bytes=-50`. */
export function sendFile(c: Call, bytes: Uint8Array, type: string, headers: Record<string, string> = {}): Response {
  const commonHeaders = { 'Content-Type': type, 'Accept-Ranges': 'bytes', ...headers };
  const size = bytes.length;
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(c.req.header('Range') ?? '') ?? [];
  if (!from && !to)
    return new Response(toStream(bytes), { headers: { ...commonHeaders, 'Content-Length': String(size) } });

  const firstIndex = from ? Number(from) : Math.max(0, size - Number(to));
  const lastIndex = from && to ? Math.min(Number(to), size - 1) : size - 1;
  if (firstIndex > lastIndex) {
    return new Response(null, { status: 416, headers: { ...commonHeaders, 'Content-Range': `bytes */${size}` } });
  }
  return new Response(toStream(bytes.subarray(firstIndex, lastIndex + 1)), {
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
    '<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">' +
      '<title>Not found</title><h1>Page not found</h1><p>Check the address and try again.</p>',
    404,
  );
