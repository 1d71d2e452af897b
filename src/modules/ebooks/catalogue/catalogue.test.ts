import { beforeEach, describe, expect, test } from 'vitest';
import { holdAnswer } from '@/modules/holdAnswer.test.setup';
import { getStoreValue, store } from '@/store';
import { callTestControl, getSentFields } from '../../../../service/testClient';
import { createDetailsChunkStore } from '../details/detailsChunk';
import { digitalEbooksThunk as thunks } from '../digitalEbooksThunk';
import { failNext, inject, signIn, startAnew } from '../ebooks.test.setup';
import { digitalEbooksStore } from './digitalEbooksStore';
import type { FilterChange } from './filterModel';

const { dispatch } = store;
inject(digitalEbooksStore);
beforeEach(startAnew);

const state = () => getStoreValue(digitalEbooksStore.getRoot);
const searches = () => getSentFields('GET /ebook/search');
const type = (text: string) => dispatch(digitalEbooksStore.actions.setSearchText(text));
const nextPage = () => dispatch(thunks.searchEbooks(true));
const press = (change?: FilterChange) => dispatch(thunks.updateFilterItem(change));
function search(text: string) {
  type(text);
  return dispatch(thunks.submitSearch());
}
function shown() {
  const result = state().uiListResult;
  return result.type === 'search' ? result.data.length : result.type;
}

test('an opened songbook stands first among the recently viewed, and only once', async () => {
  await signIn(1);
  await dispatch(thunks.fetchInitial());
  const recent = () => state().ebooks[0]!.data.map(({ id }) => id);
  const [first, second] = recent();
  for (const id of [460, second!, second!])
    await dispatch(thunks.fetchDetails(inject(createDetailsChunkStore('a', id))));
  expect(recent()).toEqual([second, 460, first]);
});

describe('a search', () => {
  test.each([
    ['studies', 20, 2],
    ['duets', 19, 1],
    ['xylophone', 'searchEmpty', 1],
  ])('for "%s" shows %s songbooks and ends after %i requests', async (text, count, requests) => {
    await search(text);
    await Promise.all([nextPage(), nextPage()]);
    await nextPage();
    expect([shown(), (await searches()).length]).toEqual([count, requests]);
  });

  test('supersedes a slow one, which neither shows nor ends the spinner', async () => {
    const { release } = holdAnswer('text=studies');
    const slow = search('studies');
    const latest = search('duets');
    expect(state().isSearching).toBe(true);
    await latest;
    await release();
    await slow;
    expect(state()).toMatchObject({ searchPage: 2, didSearchEndReached: true, isSearching: false });
    expect(shown()).toBe(19);
  });

  test('supersedes a next page, even one that fails', async () => {
    await search('studies');
    await failNext('/ebook/search', { status: 500, where: { page: '2' } });
    const { release } = holdAnswer('page=2');
    const slow = nextPage();
    await search('duets');
    await release();
    await slow;
    expect([shown(), state().isSearchFetchingMore]).toEqual([19, false]);
  });

  test('that was cleared does not come back', async () => {
    const { release } = holdAnswer('text=studies');
    const slow = search('studies');
    dispatch(thunks.leaveSearch());
    await release();
    await slow;
    expect([shown(), state().isSearching]).toEqual(['feed', false]);
  });

  test('goes on with what was submitted, not with what was typed since', async () => {
    await search('studies');
    type('duets');
    await nextPage();
    expect((await searches()).at(-1)).toMatchObject({ text: 'studies', page: '2', 'per-page': '20', v: '1.1' });
  });

  test.each([{ status: 500 }, { drop: 'before' }, { body: '{"ebooks":[{"id":1}]}' }])(
    'says after %o that it has failed, and can be made again',
    async (fault) => {
      await failNext('/ebook/search', fault);
      await search('duets');
      expect([shown(), state().isSearching]).toEqual(['failed', false]);
      type('');
      await dispatch(thunks.retrySearch());
      expect(shown()).toBe(19);
    },
  );

  test('gives way to the feed when that arrives late', async () => {
    const { release } = holdAnswer('section/list');
    const sections = dispatch(thunks.fetchInitial());
    await search('duets');
    await release();
    await sections;
    expect(shown()).toBe('feed');
  });
});

test('suggestions come from the file of the first five characters, and outlast a missing file', async () => {
  await dispatch(thunks.searchSuggestions('Duets for V'));
  expect(state().suggestions).toContain('duets for cello and piano');
  await dispatch(thunks.searchSuggestions('../?#'));
  expect(state().suggestions).toContain('duets');
  await callTestControl('next', { path: '/static/*', body: '{}' });
  await dispatch(thunks.searchSuggestions('d'));
  expect(state().suggestions).toEqual([]);
});

test('suggestions for an earlier text come too late', async () => {
  const { release } = holdAnswer('ebook_suggestions/s/');
  const slow = dispatch(thunks.searchSuggestions('s'));
  await dispatch(thunks.searchSuggestions('duets'));
  await release();
  await slow;
  expect(state().suggestions[0]).toMatch(/^duets/);
});

describe('filters', () => {
  const chosen = () =>
    Object.values(state().filters!.filters).flatMap((group) =>
      group.filter((one) => one.selected).map(({ name }) => name),
    );

  test('go into the counts and into the search; one sort replaces the other', async () => {
    await press();
    await press({ type: 'instrument', id: 1 });
    await press({ type: 'instrument', id: 3 });
    for (const id of ['new', 'title', 'title']) await press({ type: 'sort', id });
    expect(chosen()).toEqual(['Piano', 'Guitar', 'Title']);
    expect((await getSentFields('OPTIONS /ebook/search')).at(-1)).toEqual({
      instrument: '1,3',
      sort: 'title',
      v: '1.1',
    });

    await dispatch(thunks.searchEbooks(false));
    await nextPage();
    expect((await searches())[0]).toMatchObject({ instrument: '1,3', sort: 'title', text: '' });
    expect(shown()).toBe(state().filters!.total_count);
  });

  test('keep a choice whose request fails, and one that a slow reply knows nothing of', async () => {
    await press();
    const { release } = holdAnswer('genre=1');
    const slow = press({ type: 'genre', id: 1 });
    await press({ type: 'genre', id: 2 });
    await release();
    await slow;
    await failNext('/ebook/search');
    await press({ type: 'quick', id: 2 });
    expect(chosen()).toEqual(['Short', 'Classical', 'Folk']);
  });

  test.each([
    ['"Clear all" leaves the search by text', 'duets', () => dispatch(thunks.clearAllFilters()), 19],
    ['"Clear all" without a text leaves the feed', '', () => dispatch(thunks.clearAllFilters()), 'feed'],
    ['an empty text is submitted', '', () => dispatch(thunks.submitSearch()), 'feed'],
    ['the text is cleared', 'duets', () => dispatch(thunks.leaveSearch()), 'feed'],
  ])('are dropped for good: %s', async (_, text, clear, expected) => {
    await press();
    type(text);
    const { release } = holdAnswer('genre=2');
    const slow = press({ type: 'genre', id: 2 });
    await clear();
    await release();
    await slow;
    expect([state().filters, state().hasAnySelectedFilter, shown()]).toEqual([null, false, expected]);
  });

  test('"Show" with nothing to look for changes nothing', async () => {
    await search('duets');
    type('');
    await dispatch(thunks.searchEbooks(false));
    expect([shown(), state().isSearching, (await searches()).length]).toEqual([19, false, 1]);
  });
});
