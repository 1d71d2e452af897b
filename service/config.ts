import { isIPv6 } from 'node:net';

const parseList = (text = '') =>
  text
    .toLowerCase()
    .split(',')
    .map((entry) => entry.trim())
    .filter(Boolean);

/** Returns the host name of an entry in ALLOWED_HOSTS, which can be a copied URL with `https://` and a port. */
function toHost(name: string) {
  const url = `http://${isIPv6(name) ? `[${name}]` : name.replace(/^https?:\/\//, '')}`;
  if (name.includes('*') || !URL.canParse(url))
    throw new Error(`ALLOWED_HOSTS contains ${name}, which isn't a host name like music.example.org.`);
  return new URL(url).hostname;
}

/** Converts a URL to an origin, as browsers send it in the `Origin` header. */
function toOrigin(url: string) {
  if (!/^https?:\/\//.test(url) || !URL.canParse(url))
    throw new Error(`ALLOWED_ORIGINS contains ${url}, which isn't a URL like https://app.example.org.`);
  return new URL(url).origin;
}

/**
 * Minimum length of TOKEN_KEY in characters. Eight isn't much, since attackers can try keys on their own computer, and
 * the right one lets them sign in as any user. But a higher minimum would force existing services to change their key.
 * That ends all sessions, and some users have no way to sign in again.
 */
const MIN_KEY_LENGTH = 8;

/** Values of HOST with which only this computer can reach the service. */
const localHosts = ['127.0.0.1', '::1', 'localhost'];

/** Reads the settings from the environment. HOSTING.md explains each variable. */
export function readConfig(env: Record<string, string | undefined> = process.env) {
  const hasTestControls = env['TEST_CONTROLS'] === '1';
  const [certPath, keyPath] = [env['TLS_CERT'], env['TLS_KEY']];
  if (!certPath !== !keyPath) throw new Error('HTTPS needs both TLS_CERT and TLS_KEY.');
  const tokenKey = env['TOKEN_KEY'];
  if (tokenKey && tokenKey.length < MIN_KEY_LENGTH)
    throw new Error(`TOKEN_KEY is too short. Use at least ${MIN_KEY_LENGTH} characters.`);
  const allowedHosts = parseList(env['ALLOWED_HOSTS']).map(toHost);
  const host = env['HOST'] || '127.0.0.1';
  return {
    host,
    port: Number(env['PORT'] || 8080),
    tls: certPath && keyPath ? { certPath, keyPath } : undefined,
    allowedHosts,
    /**
     * Whether to lock the sample accounts, because people on other computers can reach the service. If HOST isn't
     * local, this is true even without ALLOWED_HOSTS, since anyone can send a false Host header. Always false with test
     * controls: they let anyone act as any user, so a lock would be pointless.
     */
    isShared: (allowedHosts.length > 0 || !localHosts.includes(host)) && !hasTestControls,
    allowedOrigins: parseList(env['ALLOWED_ORIGINS']).map(toOrigin),
    /** Folder of the database. Without one, everything stays in memory. */
    dataFolder: env['DATA_DIR'] || (hasTestControls ? undefined : 'data'),
    hasTestControls,
  };
}

export type Config = ReturnType<typeof readConfig>;
