import { buildPage } from '../tools/buildPage.mjs';

/** Builds the pages that run the phone's dialogs and the score engine without the app. Runs once before all tests. */
export default async function buildPlaygrounds() {
  await buildPage('platform/playground.html', 'phone');
  await buildPage('platform/engine/playground.html', 'engine');
}
