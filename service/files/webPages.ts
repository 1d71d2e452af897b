/** Web pages that the app opens in a browser, and the targets of shared links. */

import { html } from 'hono/html';
import { revision, getVisibleScores } from '../api/objects';
import { catalogueData } from '../catalogueData';
import { db, queryFirstRow } from '../database/database';
import { type Call, createRouter } from '../http/request';
import { sendNotFoundPage } from '../http/sendFile';
import { brandColors } from './brandColors';

export const webPageRoutes = createRouter();

/** Sends a page. Messengers show the description and the picture with a link to it. */
const sendPage = (c: Call, title: string, content: unknown, description?: string, pictureUrl?: string) =>
  c.html(
    html`<!doctype html>
      <html lang="en">
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <link rel="icon" href="/assets/icon.svg" />
        <title>${title}</title>
        ${description && html`<meta property="og:description" content="${description}" />`}
        ${pictureUrl && html`<meta property="og:image" content="${pictureUrl}" />`}
        <style>
          body {
            max-width: 36rem;
            margin: 0 auto;
            padding: 2rem 1.25rem;
            font:
              1rem/1.6 system-ui,
              sans-serif;
            color: ${brandColors.ink};
          }
          h1 {
            font-size: 1.6rem;
            line-height: 1.25;
          }
          img {
            width: 100%;
            max-width: 22rem;
            border: 1px solid #e3e0ea;
            border-radius: 0.75rem;
          }
        </style>
        <h1>${title}</h1>
        ${content}
      </html>`,
  );

/**
 * Maps a path to the title and paragraphs of its page. Plain strings are escaped when they are
 * inserted, so a paragraph with a link has to be an html template.
 */
const texts: Record<string, [title: string, ...paragraphs: unknown[]]> = {
  '/legal/terms': [
    'Terms of use',
    'Play, practice and share what you find here. You keep the rights to your uploads and are responsible for them.',
    'Each score names its license. Please respect it, and be kind in the comments.',
    html`The app contains software by others, under <a href="/licenses.txt">their licenses</a>.`,
  ],
  '/legal/privacy': [
    'Privacy policy',
    'This catalog stores your account and everything you save in it on its own server. If you delete your account, all of it is deleted.',
  ],
  '/user/password': [
    'Forgot your password?',
    'This service sends no email, so it can’t send you a link to set a new password.',
    'Your browser may have saved the password, or you may still be signed in on another device. Otherwise, ask the person who runs this service to set a new one.',
  ],
  '/consent/required': [
    'What we need your consent for',
    'For your account, we store your name, your email address and everything you save.',
  ],
  '/consent/optional': [
    'What you may agree to',
    'If you agree, we tell you about new scores and suggest others based on what you play. You can change your mind at any time.',
  ],
};

// Registers one route per entry when the module loads, so a new entry above is all that a new text
// page needs.
for (const [path, [title, ...paragraphs]] of Object.entries(texts)) {
  webPageRoutes.get(path, (c) =>
    sendPage(
      c,
      title,
      paragraphs.map((text) => html`<p>${text}</p>`),
    ),
  );
}

const linkToApp = (c: Call, path: string) =>
  html`<p><a href="${c.var.appOrigin}/?link=vellora://${path}">Open in Vellora</a></p>`;

webPageRoutes.get('/user/:user/scores/:score', (c) => {
  const { user: userId, score: scoreId } = c.req.param();
  // getVisibleScores takes and returns lists, so this asks for one id and unpacks the result. An
  // empty result leaves the score undefined.
  const [score] = getVisibleScores(c.var, [Number(scoreId)]);
  // The user in the path has to be the score's author. Otherwise, the same score would also appear
  // under the addresses of other users.
  if (!score || score.author !== Number(userId)) return sendNotFoundPage(c);
  // The route for thumbnails only reads the part before the "@". The revision is there for caches:
  // a new one changes the address, so browsers don't show an old thumbnail that they have kept.
  const picturePath = `/thumbs/${score.id}@360x504?v=${revision}`;
  // The page itself can use a relative address for the picture, but messengers load it from
  // outside the page, so they get one with the origin.
  return sendPage(
    c,
    score.title,
    html`<p>${score.description}</p>
      ${linkToApp(c, `score/${score.id}`)}
      <img src="${picturePath}" alt="The first bars" />`,
    score.description,
    c.var.origin + picturePath,
  );
});

webPageRoutes.get('/user/:user', (c) => {
  // Selects only the columns that the page shows, so no other data of the user can end up in it.
  const user = queryFirstRow(
    db
      .selectFrom('users')
      .select(['id', 'name'])
      .where('id', '=', Number(c.req.param('user'))),
  );
  // An empty name counts as missing here, which "??" instead of "||" would not do.
  return user ? sendPage(c, user.name || 'A musician', linkToApp(c, `user/${user.id}`)) : sendNotFoundPage(c);
});

webPageRoutes.get('/static/courses/:id', (c) => {
  const course = catalogueData.courses.get(Number(c.req.param('id')));
  if (!course) return sendNotFoundPage(c);
  // Each unit becomes a heading with a numbered list of its lessons. The html template joins the
  // array without commas when it is inserted below.
  const units = course.units.map(
    (unit) =>
      html`<h2>${unit.name}</h2>
        <ol>
          ${unit.lessons.map((lesson) => html`<li>${lesson.name}</li>`)}
        </ol>`,
  );
  // No picture address is passed, so sendPage leaves out the og:image tag, and link previews get
  // only the title and description.
  return sendPage(
    c,
    course.name,
    html`<img src="/files/courses/${course.id}.svg" alt="" />
      <p>${course.description}</p>
      ${linkToApp(c, `course_id/${course.id}`)} ${units}`,
    course.description,
  );
});

webPageRoutes.get('/static/songbooks/:id', (c) => {
  const songbook = catalogueData.songbooks.get(Number(c.req.param('id')));
  if (!songbook) return sendNotFoundPage(c);
  const { id, name, description } = songbook;
  // Unlike scores and courses, a songbook doesn't link to the app but to its web page, which finds
  // the book by the same id in the same catalogue.
  return sendPage(
    c,
    name,
    html`<img src="/files/songbooks/${id}.svg" alt="The cover" />
      <p>${description}</p>
      <p><a href="/files/songbooks/${id}.html">Open the book</a></p>`,
    description,
  );
});
