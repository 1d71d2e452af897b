import { useState } from 'react';
import { changeActionSheetFilters, openActionSheet } from '@/legacy/settings';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { globalStorage } from '@/store';

const getFilterWasOpen = () => !!globalStorage.get('filterShowcased');
const setFilterWasOpen = () => globalStorage.set('filterShowcased', true);

/** Returns a function that opens the filters, and whether they've ever been opened. If not, the button has a dot. */
export function useFilterActions() {
  const [isFilterWasOpen, setIsFilterWasOpen] = useState(getFilterWasOpen);

  function openFilterScreen() {
    reportEvent(AnalyticsEvents.BROWSE_FILTERS_SHOW);
    if (!isFilterWasOpen) {
      setFilterWasOpen();
      setIsFilterWasOpen(true);
      reportEvent(AnalyticsEvents.BROWSE_SEARCH_BADGE_CLICK, { type: 'official' });
    }
    openActionSheet(changeActionSheetFilters());
  }
  return { openFilterScreen, isFilterWasOpen };
}
