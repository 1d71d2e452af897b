/*
 * Checks the date fields and the screen names that go into analytics events. The date tests fix
 * the locale or the clock and compare formatted text. The screen tests feed an invented navigation
 * state to `NavigationService.getState` and read the outcome from `getScreenParams`. That outcome
 * also depends on the store, so the store is reset before each screen case, and a case changes it
 * only in its optional `prepare` step.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { resetStoreState, store } from '@/store';
import { getDates } from './eventFields';
import { getScreenParams } from './screenParams';

prepareApp();

describe('dates', () => {
  test.each([
    ['de-DE', 'DD MMMM', '07 März'],
    ['ru-RU', 'DD MMMM', '07 марта'],
    ['ja-JP', 'MMMM', '3月'],
    ['ja-JP', 'DD MMMM', '3月7日'],
    ['pl-PL', 'MMMM', 'March'],
    ['fr-FR', 'MMMM', 'Mars'],
  ])('in %s, the format "%s" returns %s for a time in seconds or ms', async (locale, format, text) => {
    vi.resetModules();
    (await import('@platform')).Localization.locale = locale;
    const { formatDate } = await import('@/locale');
    // Months count from 0, so 2 is March. Noon is a whole second, so dividing by 1000 loses
    // nothing and both calls describe the same moment.
    const noon = new Date(2024, 2, 7, 12).getTime();
    expect([formatDate(noon, format), formatDate(noon / 1000, format)]).toEqual([text, text]);
  });

  test('in events contain the local time, and UTC without a leading zero in the hour', () => {
    // Only `Date` is faked. Real timers keep running.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-03-07T09:05:03Z') });
    // Minutes become seconds in the result: -120 * 60 = -7200.
    vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(-120);
    // The day, the hour and the tens of the minutes stay open because they depend on the time zone
    // of the machine. A half-hour zone turns 05 into 35.
    const localTime = expect.stringMatching(/^2024-03-0\d \d\d:\d5:03$/);
    expect(getDates()).toEqual({
      date: expect.stringMatching(/^2024-03-0\d$/),
      datetime: '2024-03-07 9:05:03',
      datetime_client: localTime,
      datetime_device: localTime,
      datetime_client_offset: -7200,
    });
    vi.useRealTimers();
  });
});

describe('the screen names of an event', () => {
  // `void` discards the result of the dispatch, since vitest would run a function returned from
  // `beforeEach` as a cleanup step.
  beforeEach(() => void store.dispatch(resetStoreState()));

  // The key must have the form `name-1`, because `history` in the tab navigator's state refers to
  // its routes by that key.
  const createRoute = (name: string, params?: object) => ({ key: `${name}-1`, name, params });
  /** Creates the route of the tab navigator, with each visited tab and the screen that is open in it. */
  const createTabsRoute = (...visitedTabs: [tab: string, screen: string][]) => ({
    ...createRoute('TabNavigator'),
    state: {
      history: visitedTabs.map(([tabName]) => ({ key: `${tabName}-1` })),
      routes: visitedTabs.map(([tabName, screenName]) => ({
        ...createRoute(tabName),
        state: { routes: [createRoute(screenName)] },
      })),
    },
  });
  const browseTab: [string, string] = ['BrowseTab', 'BrowseMain'];
  // A search term in the `browse` module changes the expected previous screen from `BrowseMain` to
  // `SearchMain`. A selected filter does the same.
  const enterSearchTerm = () =>
    void store.dispatch(searchStoreChunk.actions.setSearchTerm({ moduleKey: 'browse', searchTerm: 'Bach' }));
  const selectFilter = () =>
    void store.dispatch(
      searchStoreChunk.actions.setSelectedFilters({ moduleKey: 'browse', filterKey: 'genre', itemId: 1 }),
    );

  test.each<[name: string, stack: object[] | undefined, screens: [string, string | null], prepare?: () => void]>([
    ['an app without a navigator', undefined, ['Other', null]],
    ['an empty stack', [], ['Other', null]],
    ['a tab', [createTabsRoute(browseTab, ['LibraryTab', 'LibraryMain'])], ['LibraryMain', null]],
    ['a tab without a screen', [createRoute('TabNavigator')], ['Other', null]],
    [
      'a score above a search',
      [createTabsRoute(browseTab), createRoute('ScoreMain')],
      ['ScoreMain', 'SearchMain'],
      enterSearchTerm,
    ],
    [
      'a score above filtered scores',
      [createTabsRoute(browseTab), createRoute('ScoreMain')],
      ['ScoreMain', 'SearchMain'],
      selectFilter,
    ],
    ['a score above all scores', [createTabsRoute(browseTab), createRoute('ScoreMain')], ['ScoreMain', 'BrowseMain']],
    ['screens without a name in events', [createRoute('CourseMain'), createRoute('CoursesSearch')], ['Other', 'Other']],
    ['the list of followed users', [createRoute('Followers', { mode: 'followings' })], ['ProfileFollowings', null]],
    ['the list of followers', [createRoute('Followers')], ['ProfileFollowers', null]],
  ])('are correct for %s', (_, stack, [screen, previousScreen], prepare) => {
    prepare?.();
    // An undefined stack makes the whole state undefined. An empty array is truthy, so it still
    // gives an `App` route, but with nothing inside.
    const state = stack && { routes: [{ ...createRoute('App'), state: { routes: stack } }] };
    vi.spyOn(NavigationService, 'getState').mockReturnValue(state as never);
    expect(getScreenParams()).toEqual({ screen, previousScreen });
  });
});
