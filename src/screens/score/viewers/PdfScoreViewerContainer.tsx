/*
 * Shows a PDF in the platform's view and mirrors its page count and current page into the store.
 * The view itself holds the page: taps and the starting position only ask it to move, through the
 * ref, and the change that it reports then reaches the parent and the store. A tap in the middle
 * toggles full screen instead.
 */
import { useEffect, useRef, useState } from 'react';
import { LayoutAnimation, StyleSheet } from 'react-native';
import { PdfView, type PdfViewHandle } from '@platform';
import { platform, useWindowDimensions } from '@/core';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents } from '@/reporting';
import { useActions, useValues } from '@/store';
import { colors } from '@/ui';
import { useCoveredHeight } from '../controls/useCoveredHeight';
import { reportScoreEvent } from '../reportScoreEvent';
import type { ViewerSource } from '../useFetchScore';
import { getTapZone } from './tapZones';
import { useHandleOpenFailure } from './useHandleOpenFailure';

const { getIsFullScreen, getIsVerticalScroll, getTotalPages } = scoreStoreChunk.props;

interface Props {
  source: ViewerSource;
  position?: number;
  onMove: (position: number) => void;
}

/** Viewer for PDF scores, which can be read but not played. */
export function PdfScoreViewerContainer({ source, position, onMove }: Props) {
  const [isFullScreen, isVerticalScroll, totalPages] = useValues([getIsFullScreen, getIsVerticalScroll, getTotalPages]);
  const { setCurrentPage, setIsFullScreen, setIsSuccessLoading, setTotalPages } = useActions(scoreStoreChunk.actions);
  const pdfViewRef = useRef<PdfViewHandle>(null);
  const handleOpenFailure = useHandleOpenFailure(source.uri);
  const coveredHeight = useCoveredHeight();
  // Keeps the position of the first render, so that later values of the prop, which can follow
  // from onMove, don't move the view again. Without a position, page 1 opens.
  const [firstPage] = useState(position ?? 1);
  useEffect(() => pdfViewRef.current?.setPage(firstPage), [firstPage]);

  // On Android, the positions of taps are relative to the width that the view has reported.
  const { width: windowWidth } = useWindowDimensions();
  // Until the document has loaded, the window's width stands in for the reported one.
  const [reportedWidth, setReportedWidth] = useState(windowWidth);
  const viewWidth = platform.isAndroid ? reportedWidth : windowWidth;

  function handleLoadComplete(pageCount: number, _path: string, size: { width: number }) {
    setTotalPages(pageCount);
    setReportedWidth(size.width);
    // Comes after the page count, so that whatever waits for this flag finds the total in the
    // store.
    setIsSuccessLoading(true);
  }

  function handlePageChange(page: number) {
    // The position of a PDF is a page number, whereas RZNContainer passes the index of a bar.
    onMove(page);
    setCurrentPage(page);
  }

  function handleTap(page: number, x: number) {
    const zone = getTapZone(x, viewWidth);
    // The target stays within the document: on page 1 this asks for page 1 again, and on page 12
    // of 12 the next zone gives min(12, 13) = 12.
    if (zone === 'previous') return pdfViewRef.current?.setPage(Math.max(1, page - 1));
    if (zone === 'next') return pdfViewRef.current?.setPage(Math.min(totalPages, page + 1));
    LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
    setIsFullScreen(!isFullScreen);
    reportScoreEvent(AnalyticsEvents.SCORE_FULLSCREEN_CLICK);
  }

  return (
    <PdfView
      ref={pdfViewRef}
      source={source}
      horizontal={!isVerticalScroll}
      enablePaging={!isVerticalScroll}
      spacing={0}
      enableDoubleTapZoom={false}
      minScale={1}
      maxScale={2}
      coveredHeight={coveredHeight}
      style={styles.pdf}
      onLoadComplete={handleLoadComplete}
      onPageChanged={handlePageChange}
      onPageSingleTap={handleTap}
      onError={() => void handleOpenFailure()}
    />
  );
}

const styles = StyleSheet.create({ pdf: { backgroundColor: colors.white } });
