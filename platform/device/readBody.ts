/**
 * What an answer brings, whole. Tells of each piece that comes, by a copy: an answer that the page itself takes piece by
 * piece now and then counts as aborted in Chromium, although all of it came.
 */
export async function readBody(response: Response, hear: (piece: Uint8Array) => void): Promise<ArrayBuffer> {
  const pieces = response.clone().body;
  const [whole] = await Promise.all([response.arrayBuffer(), pieces?.pipeTo(new WritableStream({ write: hear }))]);
  return whole;
}
