/**
 * Reads the whole body of a response, and calls `hear` with each piece that arrives. The pieces come from a copy: if a
 * page only reads the pieces, Chromium sometimes reports a complete response as aborted.
 */
export async function readResponseBody(response: Response, hear: (piece: Uint8Array) => void): Promise<ArrayBuffer> {
  const pieces = response.clone().body;
  const [whole] = await Promise.all([response.arrayBuffer(), pieces?.pipeTo(new WritableStream({ write: hear }))]);
  return whole;
}
