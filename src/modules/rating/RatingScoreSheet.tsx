import { useEffect, useRef, useState } from 'react';
import type { ActionSheetContext } from '@/legacy/settings';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { appEventsEmitter } from '@/system';
import { NativeBottomSheet, type NativeBottomSheetRef } from '@/ui';
import { RatingScoreView } from './RatingScoreView';

interface Request {
  score: ScoreRecord;
  context: ActionSheetContext;
}

/** Asks for a rating whenever a feature wants one, over whatever screen is open. */
export function RatingScoreSheet() {
  const [request, setRequest] = useState<Request & { id: number }>();

  useEffect(() => {
    let lastId = 0;
    return appEventsEmitter.on('presentScoreRate', (score: ScoreRecord, context: ActionSheetContext) =>
      setRequest({ score, context, id: ++lastId }),
    );
  }, []);

  return request ? <RequestSheet key={request.id} {...request} onDismiss={() => setRequest(undefined)} /> : null;
}

/** One opening: an answer that comes after it can't close the next one. */
function RequestSheet({ score, context, onDismiss }: Request & { onDismiss: () => void }) {
  const sheet = useRef<NativeBottomSheetRef>(null);
  useEffect(() => sheet.current?.present(), []);
  return (
    <NativeBottomSheet ref={sheet} hideHandle onDismiss={onDismiss}>
      <RatingScoreView score={score} context={context} onHide={() => sheet.current?.dismiss()} />
    </NativeBottomSheet>
  );
}
