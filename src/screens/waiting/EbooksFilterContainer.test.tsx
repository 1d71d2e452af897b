/*
 * Tests the filter sheet from the tap on a filter to the logged request, with the real store and a
 * test service.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { changeActionSheetFiltersEbooks, openActionSheet } from '@/legacy/settings';
import { ActionSheetModal } from '@/modals/ActionSheetModal';
import { failNextRequest, reportEvent, resetApp } from '@/modules/ebooks/ebooks.test.setup';
import { renderInApp } from '@/modules/render.test.setup';
import { store } from '@/store';
import { getLoggedRequestFields } from '../../../service/testClient';
import { ebooksThunksActions } from './ebooksThunksActions';

test('the old filter sheet searches with a single filter, and reports a failed search', async () => {
  await resetApp();
  await store.dispatch(ebooksThunksActions.getEbooksThunk());
  renderInApp(<ActionSheetModal />);
  act(() => openActionSheet(changeActionSheetFiltersEbooks()));
  await userEvent.click(await screen.findByRole('checkbox', { name: 'Folk' }));
  await userEvent.click(screen.getByRole('checkbox', { name: 'Newest' }));
  // `getByRole` throws if several elements match, so this also proves that choosing Newest has
  // deselected Folk.
  expect(screen.getByRole('checkbox', { checked: true }).textContent).toBe('Newest');

  // Must come after the first load and before Apply, so that the search is the request that fails.
  await failNextRequest('/ebook/search');
  await userEvent.click(screen.getByRole('button', { name: 'Apply' }));
  await waitFor(() =>
    expect(reportEvent).toHaveBeenCalledWith('getEbooksThunkError', expect.objectContaining({ status: 403 })),
  );
  // The last logged request has the sort but no genre, so the replaced filter wasn't sent. The
  // analytics event is expected although the search failed.
  expect((await getLoggedRequestFields('GET /ebook/search')).at(-1)).toEqual({ v: '1.1', page: '1', sort: 'new' });
  expect(reportEvent).toHaveBeenCalledWith('Songbooks Catalog Filter', { value: 'Newest' });
});
