import { useEffect, useRef, useState } from 'react';
import type { ActionSheetContext } from '@/legacy/settings';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { appEventsEmitter } from '@/system';
import { NativeBottomSheet, type NativeBottomSheetRef } from '@/ui';
import { RatingScoreView } from './RatingScoreView';

interface RatingRequest {
  score: ScoreRecord;
  context: ActionSheetContext;
}

/** Opens the rating sheet above any screen at each "presentScoreRate" event. */
export function RatingScoreSheet() {
  const [request, setRequest] = useState<RatingRequest & { id: number }>();

  useEffect(() => {
    let lastId = 0;
    return appEventsEmitter.on('presentScoreRate', (score: ScoreRecord, context: ActionSheetContext) =>
      setRequest({ score, context, id: ++lastId }),
    );
  }, []);

  return request ? <RequestSheet key={request.id} {...request} onDismiss={() => setRequest(undefined)} /> : null;
}

/** The sheet of a single request. It has its own ref, so that a late response can't close the next sheet. */
function RequestSheet({ score, context, onDismiss }: RatingRequest & { onDismiss: () => void }) {
  const sheetRef = useRef<NativeBottomSheetRef>(null);
  useEffect(() => sheetRef.current?.present(), []);
  return (
    <NativeBottomSheet ref={sheetRef} hideHandle onDismiss={onDismiss}>
      <RatingScoreView score={score} context={context} onHide={() => sheetRef.current?.dismiss()} />
    </NativeBottomSheet>
  );
}
