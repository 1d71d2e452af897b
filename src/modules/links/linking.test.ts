/*
 * Checks which screens a URL opens, by flattening the navigation state from `getStateFromLink`
 * into one line of text. The tables cover links that work and links that must lead nowhere. The
 * last test sends shared targets through `createAppLink` and back, so it also notices when the two
 * directions no longer fit together.
 */
import { expect, test } from 'vitest';
import { linksByScreen, linksByTab } from '@/modules/navigation/linkTargets';
import { createAppLink } from './createAppLink';
import { getStateFromLink } from './linking';

/** Returns "App > TabNavigator, ScoreMain {…}": the open screens of each navigator, from the outermost inwards. */
function getOpenScreens(url: string) {
  const levels: string[] = [];
  let state = getStateFromLink(url);
  while (state) {
    // The last route is the one on top, so the walk continues in its nested state and ends at a
    // route without one.
    const route = state.routes.at(-1)!;
    const joinedNames = state.routes.map(({ name }) => name).join(', ');
    levels.push(route.params ? `${joinedNames} ${JSON.stringify(route.params)}` : joinedNames);
    state = route.state;
  }
  return levels.join(' > ');
}

// "TabNavigator, ScoreMain" means that the tabs lie beneath the score, so the back button has
// somewhere to go. Ids without quotes in the JSON show that they were parsed to numbers.
test.each([
  ['vellora://score/123', 'App > TabNavigator, ScoreMain {"score":{"id":123}}'],
  ['vellora://scores', 'App > TabNavigator > BrowseTab'],
  ['velloraapp://courses', 'App > TabNavigator > LearnTab'],
  ['kivo-kv://library', 'App > TabNavigator > LibraryTab'],
  ['vellora://course_id/7', 'App > TabNavigator, CourseMain {"courseId":7}'],
  ['vellora://hub_section/7', 'App > TabNavigator, HubMain {"hubId":7}'],
  ['vellora://user/7', 'App > TabNavigator, ProfileMain {"userId":7}'],
  ['vellora://my_sets/Anna%20%26%20Bo%2FC', 'App > TabNavigator, ProfileSet {"userName":"Anna & Bo/C"}'],
  ['vellora://favorites', 'App > TabNavigator, MyProfileFavorites'],
  ['vellora://profileSheetMusic', 'App > TabNavigator, ProfileSheetmusic'],
  ['vellora://tourInstall', 'TourInstall > TourInstall'],
  ['vellora://notifications', 'TourInstall > Notifications'],
  ['vellora://update', 'TourUpdate'],
  ['https://link.vellora.example/score/5', 'App > TabNavigator, ScoreMain {"score":{"id":5}}'],
  ['https://www.vellora.example/score/5', 'App > TabNavigator, ScoreMain {"score":{"id":5}}'],
])('%s opens %s', (url, screens) => expect(getOpenScreens(url)).toBe(screens));

test.each([
  'vellora://*',
  'vellora://',
  'vellora://score/abc',
  'vellora://score/%E0%A4%A',
  'vellora://nowhere',
  'https://www.vellora.example.evil.test/score/5',
  'https://www.vellora.example@evil.test/score/5',
  'https://elsewhere.test/score/5',
  'other://score/5',
])('%s opens nothing', (url) => expect(getStateFromLink(url)).toBeUndefined());

// Targets without `sharedAs` are skipped, since the attribution service has no name for them.
test.each(Object.entries({ ...linksByTab, ...linksByScreen }).filter(([, { sharedAs }]) => sharedAs))(
  'a shared link opens %s',
  (screenName, { sharedAs }) => expect(getOpenScreens(createAppLink(sharedAs, '7')!)).toContain(screenName),
);
