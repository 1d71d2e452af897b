/*
 * Loads four modals as one unit, once a selector over their store flags first reports one as open.
 * The flag in `OnDemandSheets` then mounts the deferred component, which imports and renders them
 * together.
 */
import { useState } from 'react';
import { getFeedbackConfirmModalStatus, getNetPromoterScoreModalStatus } from '@/legacy/feedback';
import { getDialogStatus, getHowToSubscribeModalVisibility } from '@/legacy/modal';
import { type RootState, useValues } from '@/store';
import { createDeferredComponent } from './createDeferredComponent';

const getIsAnyOpen = (state: RootState) =>
  getDialogStatus(state) ||
  getHowToSubscribeModalVisibility(state) ||
  getNetPromoterScoreModalStatus(state) ||
  getFeedbackConfirmModalStatus(state);

const Sheets = createDeferredComponent(async () => {
  // One failed import rejects the whole load, so `createDeferredComponent` tries all four again
  // after its delay.
  const [{ Dialog }, { FeedHowToSubscribeModal }, { NetPromoterScoreModal }, { FeedbackConfirmModal }] =
    await Promise.all([
      import('@/modals/Dialog'),
      import('@/screens/waiting/FeedHowToSubscribeModal'),
      import('@/screens/waiting/NetPromoterScoreModal'),
      import('@/screens/waiting/FeedbackConfirmModal'),
    ]);
  return () => (
    <>
      <Dialog />
      <FeedHowToSubscribeModal />
      <NetPromoterScoreModal />
      <FeedbackConfirmModal />
    </>
  );
});

/** Sheets that no screen opens today. Their code only loads if the store says that one is open. */
export function OnDemandSheets() {
  const [isAnyOpen] = useValues([getIsAnyOpen]);
  const [hasBeenOpen, setHasBeenOpen] = useState(isAnyOpen);
  // Setting state while rendering makes React render again at once. `hasBeenOpen` isn't reset, so
  // closing a sheet doesn't unmount the modals.
  if (isAnyOpen && !hasBeenOpen) setHasBeenOpen(true);
  return hasBeenOpen ? <Sheets /> : null;
}
