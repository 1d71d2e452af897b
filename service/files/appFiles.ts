import { statSync } from 'node:fs';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';

/** The built app, packed as the build left it. Files in code/ have a new name whenever they change; others are asked for again. */
export function builtApp(root: string) {
  return new Hono().get(
    '*',
    async (c, next) => {
      const tag = `W/"${statSync(`${root}/index.html`).mtimeMs}"`;
      if (c.req.header('If-None-Match') === tag) return c.body(null, 304, { ETag: tag });
      await next();
      if (!c.res.ok) return;
      c.header('ETag', tag);
      c.header('Cache-Control', c.req.path.startsWith('/code/') ? 'max-age=31536000, immutable' : 'no-cache');
    },
    serveStatic({ root, precompressed: true }),
  );
}

/** Without a build: its assets/ from where the build would take them. */
export function appAssets() {
  const rewriteRequestPath = (path: string) => path.replace('/assets/verovio', '');
  return new Hono()
    .use('/assets/verovio/*', serveStatic({ root: 'node_modules/verovio/dist', rewriteRequestPath }))
    .use('/assets/*', serveStatic({ root: '.' }));
}
