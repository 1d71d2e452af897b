/**
 * Reads the whole body of a response, and calls `onChunk` with each chunk that arrives. The chunks come from a copy: if
 * a page only reads the chunks, Chromium sometimes reports a complete response as aborted.
 */
export async function readResponseBody(response: Response, onChunk: (chunk: Uint8Array) => void): Promise<ArrayBuffer> {
  const stream = response.clone().body;
  const [body] = await Promise.all([response.arrayBuffer(), stream?.pipeTo(new WritableStream({ write: onChunk }))]);
  return body;
}
