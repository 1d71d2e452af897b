import { buildSeparatePage } from '../tools/buildSeparatePage.mjs';

/** Builds the pages that run the phone's dialogs and the score engine without the app. Runs once before all tests. */
export default async function buildPlaygrounds() {
  await buildSeparatePage('platform/playground.html', 'phone');
  await buildSeparatePage('platform/engine/playground.html', 'engine');
}
