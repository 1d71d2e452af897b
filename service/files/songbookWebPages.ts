/*
 * Builds a self-contained HTML document from a songbook in the catalogue, with a cover, a table of
 * contents and a section for each score that the viewer may see. The route looks up the book,
 * filters its scores and puts them into one template together with the constant style and script.
 * The cover and the notes aren't embedded: the browser requests them from the routes for pictures
 * and score files. Those score files are only served under the current revision, so the image
 * addresses have to contain it.
 */
import { html } from 'hono/html';
import { revision, getVisibleScores } from '../api/objects';
import { catalogueData } from '../catalogueData';
import { createRouter } from '../http/request';
import { sendNotFoundPage } from '../http/sendFile';
import { brandColors } from './brandColors';

export const songbookWebPageRoutes = createRouter();

/**
 * The aspect ratio reserves space for notes that haven't loaded. Without it, the empty images
 * would take up little height, so many would be near the screen at once and load early. The
 * header's shadow appends 40 to the ink color as its opacity, about 25%, which needs a color of
 * six hex digits.
 */
const style = html`<style>
  html {
    color-scheme: only light;
    forced-color-adjust: none;
  }
  body {
    margin: 0;
    background: #f4f2f9;
    color: ${brandColors.ink};
    font:
      1rem/1.5 Georgia,
      'Times New Roman',
      serif;
  }
  header,
  nav,
  section {
    max-width: 38rem;
    margin: 0 auto 1rem;
    padding: 1.5rem 1rem;
    background: #fff;
    box-sizing: border-box;
  }
  header {
    text-align: center;
  }
  header img {
    width: 60%;
    max-width: 18rem;
    border-radius: 0.25rem;
    box-shadow: 0 0.5rem 1.5rem ${brandColors.ink}40;
  }
  h1 {
    margin: 1.5rem 0 0;
    font-size: 1.6rem;
    line-height: 1.2;
  }
  h2 {
    margin: 0 0.5rem;
    font-size: 1.3rem;
    line-height: 1.25;
  }
  p {
    margin: 0.5rem;
  }
  ol {
    margin: 0.5rem 0 0;
    padding-left: 2.5rem;
  }
  li {
    padding: 0.2rem 0;
  }
  a {
    color: inherit;
  }
  section img {
    display: block;
    width: 100%;
    aspect-ratio: auto 3 / 4;
  }
</style>`;

/** Tells the app when Escape is pressed. The app shows this page in an iframe, so it gets no key events itself. */
const script = html`<script>
  let pressTime;
  addEventListener('keydown', ({ key, repeat, timeStamp }) => {
    if (key === 'Escape' && !repeat) pressTime = timeStamp;
  });
  addEventListener('keyup', ({ key, timeStamp }) => {
    // Holding Escape for longer exits the browser's full screen instead.
    if (key === 'Escape' && timeStamp - pressTime < 1000) parent.postMessage(key, '*');
  });
</script>`;

/** Sends a songbook as one long page. Its music only loads when the reader scrolls near it. */
songbookWebPageRoutes.get('/files/songbooks/:file{\\d+\\.html}', (c) => {
  // parseInt stops at the dot, so "12.html" gives 12, where Number would give NaN.
  const songbook = catalogueData.songbooks.get(Number.parseInt(c.req.param('file')));
  if (!songbook) return sendNotFoundPage(c);
  const { id, name, composer, description, scores } = songbook;
  // The contents and the sections both use this list, so each link has a section with its id to
  // jump to.
  const visibleScores = getVisibleScores(c.var, scores);
  return c.html(
    html`<!doctype html>
      <html lang="en">
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <link rel="icon" href="/assets/icon.svg" />
        <title>${name}</title>
        ${style} ${script}
        <header>
          <img src="/files/songbooks/${id}.svg" alt="" />
          <h1>${name}</h1>
          <p>${composer}</p>
          <p>${description}</p>
        </header>
        <nav>
          <h2>Contents</h2>
          <ol>
            ${visibleScores.map((score) => html`<li><a href="#${score.id}">${score.title}</a></li>`)}
          </ol>
        </nav>
        ${visibleScores.map(
          (score) =>
            html`<section id="${score.id}">
              <h2>${score.title}</h2>
              <p>${score.description}</p>
              <img src="/files/scores/${score.id}-${revision}.svg" loading="lazy" alt="The notes of ${score.title}" />
            </section>`,
        )}
      </html>`,
  );
});
