import { useEffect, useState } from 'react';
import { useReads } from '@/api';
import { ebookWebViewScreenStoreChunk, loadEbookUrl } from '@/modules/ebooks/reader';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useInjectStoreChunk, useValues } from '@/store';
import { ScreenLayoutWrapperElement } from '@/ui';
import { EbookWebViewComponent } from './EbookWebViewComponent';

/** The reader: asks where the book's pages are, and shows them. */
export function EbookWebViewScreen() {
  useInjectStoreChunk(ebookWebViewScreenStoreChunk, 'screens');
  const { ebookId } = useAppRoute<{ ebookId: number }>();
  const [ebookUrl] = useValues([ebookWebViewScreenStoreChunk.props.getEbookUrl]);
  const { load, setEbookUrl } = useActions({ ...ebookWebViewScreenStoreChunk.actions, load: loadEbookUrl });
  const [hasBook, setHasBook] = useState(!!ebookId);
  const reads = useReads();

  useEffect(() => {
    if (ebookId) void reads.newest((isWanted) => load(ebookId, isWanted)).then(setHasBook);
  }, [ebookId, reads, load]);

  useEffect(
    () => () => {
      reportEvent(AnalyticsEvents.SONGBOOK_READER_CLOSE_CLICK, { screen: Screen.ebookWebView });
      setEbookUrl('');
    },
    [setEbookUrl],
  );

  return (
    <ScreenLayoutWrapperElement>{hasBook && <EbookWebViewComponent ebookUrl={ebookUrl} />}</ScreenLayoutWrapperElement>
  );
}
