/*
 * Connects the reader's route, its store chunk and the web view. The route gives the songbook's
 * id, an effect starts the load for it, and the URL is read back from the chunk. Leaving the
 * screen clears that URL.
 */
import { useEffect } from 'react';
import { useLoadStatus } from '@/api';
import { ebookWebViewScreenStoreChunk, loadEbookUrl } from '@/modules/ebooks/reader';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useInjectStoreChunk, useValues } from '@/store';
import { LoadingError, ScreenLayoutWrapperElement } from '@/ui';
import { EbookWebViewComponent } from './EbookWebViewComponent';

/** Reader for a songbook. Loads the URL of its pages, and shows them in a web view. */
export default function EbookWebViewScreen() {
  useInjectStoreChunk(ebookWebViewScreenStoreChunk, 'screens');
  // Without an id in the route this is 0, and then nothing is loaded and no web view is mounted.
  const { ebookId = 0 } = useAppRoute<{ ebookId: number }>();
  const [ebookUrl] = useValues([ebookWebViewScreenStoreChunk.props.getEbookUrl]);
  const { setEbookUrl } = useActions(ebookWebViewScreenStoreChunk.actions);
  // `isCurrent` lets the loader drop a response that arrives too late, such as one for songbook
  // 401 when 402 is open.
  const { load, hasFailed } = useLoadStatus((isCurrent) => loadEbookUrl(ebookId, isCurrent));

  useEffect(() => {
    if (ebookId) load();
  }, [ebookId, load]);

  // The work is in the cleanup function, so it runs when the screen unmounts. The chunk can
  // outlive the screen, and a URL left there would show the previous songbook first.
  useEffect(
    () => () => {
      reportEvent(AnalyticsEvents.SONGBOOK_READER_CLOSE_CLICK, { screen: Screen.ebookWebView });
      setEbookUrl('');
    },
    [setEbookUrl],
  );

  if (hasFailed) return <LoadingError onRetry={load} />;
  return (
    <ScreenLayoutWrapperElement>
      {!!ebookId && <EbookWebViewComponent ebookUrl={ebookUrl} />}
    </ScreenLayoutWrapperElement>
  );
}
