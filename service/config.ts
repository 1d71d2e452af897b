const list = (text = '') =>
  text
    .toLowerCase()
    .split(',')
    .map((entry) => entry.trim())
    .filter(Boolean);

/** What the environment decides; the project's README explains each variable. */
export function readConfig(env: Record<string, string | undefined> = process.env) {
  const hasTestControls = env['TEST_CONTROLS'] === '1';
  const [cert, key] = [env['TLS_CERT'], env['TLS_KEY']];
  if (!cert !== !key) throw new Error('HTTPS needs both TLS_CERT and TLS_KEY.');
  const allowedHosts = list(env['ALLOWED_HOSTS']);
  return {
    host: env['HOST'] || '127.0.0.1',
    port: Number(env['PORT'] || 8080),
    /** The paths of both files. */
    tls: cert && key ? { cert, key } : undefined,
    allowedHosts,
    /** Others reach it. With test controls anybody may be anybody. */
    isShared: allowedHosts.length > 0 && !hasTestControls,
    allowedOrigins: list(env['ALLOWED_ORIGINS']),
    /** None: everything stays in memory. */
    dataFolder: env['DATA_DIR'] || (hasTestControls ? undefined : 'data'),
    hasTestControls,
  };
}

export type Config = ReturnType<typeof readConfig>;
