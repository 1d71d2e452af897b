import { buildPage } from '../tools/buildPage.mjs';

/** The pages that show the phone and the score engine without the app, built once for all tests. */
export default async function buildPlaygrounds() {
  await buildPage('platform/playground.html', 'phone');
  await buildPage('platform/engine/playground.html', 'engine');
}
