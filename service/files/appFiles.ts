import { statSync } from 'node:fs';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';

/**
 * Serves the built app, whose files are already compressed. Files in `code/` get a new name when they change, so
 * browsers can cache them for good. They revalidate all other files.
 */
export function serveBuiltApp(root: string) {
  return new Hono().get(
    '*',
    async (c, next) => {
      const etag = `W/"${statSync(`${root}/index.html`).mtimeMs}"`;
      if (c.req.header('If-None-Match') === etag) return c.body(null, 304, { ETag: etag });
      await next();
      if (!c.res.ok) return;
      c.header('ETag', etag);
      c.header('Cache-Control', c.req.path.startsWith('/code/') ? 'max-age=31536000, immutable' : 'no-cache');
    },
    serveStatic({ root, precompressed: true }),
  );
}

/** Serves `assets/` and files of libraries straight from their original folders, under the same URLs as in a build. */
export function serveDevAssets() {
  const getVerovioPath = (path: string) => path.replace('/assets/verovio', '').replace(/js$/, 'mjs');
  const getPdfPath = (path: string) => path.replace('/assets/pdf', '');
  return new Hono()
    .use('/assets/verovio/*', serveStatic({ root: 'node_modules/verovio/dist', rewriteRequestPath: getVerovioPath }))
    .use('/assets/pdf/*', serveStatic({ root: 'node_modules/pdfjs-dist', rewriteRequestPath: getPdfPath }))
    .use('/assets/*', serveStatic({ root: '.' }));
}
