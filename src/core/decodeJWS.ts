/** Returns the payload of a signed token (JWS). Doesn't verify the signature. */
export function decodeJWS(token: string): Record<string, unknown> & { exp?: number } {
  const payload = token.split('.')[1] ?? '';
  const bytes = Uint8Array.from(atob(payload.replaceAll('-', '+').replaceAll('_', '/')), (char) => char.charCodeAt(0));
  return JSON.parse(new TextDecoder().decode(bytes));
}
