import { isIPv6 } from 'node:net';

const list = (text = '') =>
  text
    .toLowerCase()
    .split(',')
    .map((entry) => entry.trim())
    .filter(Boolean);

/** As a request names it: without the `https://` and the port that people copy along. */
function toHost(name: string) {
  const address = `http://${isIPv6(name) ? `[${name}]` : name.replace(/^https?:\/\//, '')}`;
  if (name.includes('*') || !URL.canParse(address))
    throw new Error(`ALLOWED_HOSTS has ${name}, which is no name like music.example.org.`);
  return new URL(address).hostname;
}

/** As a browser names the place that a page comes from. */
function toOrigin(address: string) {
  if (!/^https?:\/\//.test(address) || !URL.canParse(address))
    throw new Error(`ALLOWED_ORIGINS has ${address}, which is no address like https://app.example.org.`);
  return new URL(address).origin;
}

/**
 * In characters. Whoever guesses the key can sign in as anybody, and can try as fast as their computer allows. Eight are few
 * against that. But a service that has had such a key for long would need a new one if we asked for more, and a new key ends
 * all sessions: whoever has no password could never sign in again.
 */
const SHORTEST_KEY = 8;

/** Where it listens to nobody but this computer. */
const ownHosts = ['127.0.0.1', '::1', 'localhost'];

/** What the environment decides; the project's README explains each variable. */
export function readConfig(env: Record<string, string | undefined> = process.env) {
  const hasTestControls = env['TEST_CONTROLS'] === '1';
  const [cert, key] = [env['TLS_CERT'], env['TLS_KEY']];
  if (!cert !== !key) throw new Error('HTTPS needs both TLS_CERT and TLS_KEY.');
  const tokenKey = env['TOKEN_KEY'];
  if (tokenKey && tokenKey.length < SHORTEST_KEY)
    throw new Error(`TOKEN_KEY can be guessed: give it ${SHORTEST_KEY} characters or more.`);
  const allowedHosts = list(env['ALLOWED_HOSTS']).map(toHost);
  const host = env['HOST'] || '127.0.0.1';
  return {
    host,
    port: Number(env['PORT'] || 8080),
    /** The paths of both files. */
    tls: cert && key ? { cert, key } : undefined,
    allowedHosts,
    /** Others reach it, if only by a request that lies about the host. With test controls anybody may be anybody. */
    isShared: (allowedHosts.length > 0 || !ownHosts.includes(host)) && !hasTestControls,
    allowedOrigins: list(env['ALLOWED_ORIGINS']).map(toOrigin),
    /** None: everything stays in memory. */
    dataFolder: env['DATA_DIR'] || (hasTestControls ? undefined : 'data'),
    hasTestControls,
  };
}

export type Config = ReturnType<typeof readConfig>;
