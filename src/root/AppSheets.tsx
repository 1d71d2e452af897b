import { ActionSheetModal } from '@/modals/ActionSheetModal';
import { AlertNotification } from '@/modals/AlertNotification';
import { DateTimePickerModal } from '@/modals/DateTimePickerModal';
import { Dialog } from '@/modals/Dialog';
import { AppTransparencyModal } from '@/modules/analytics/AppTransparencyModal';
import { getHasSessionEnded } from '@/modules/auth/authStoreChunk';
import { RatingScoreSheet } from '@/modules/rating/RatingScoreSheet';
import { SessionEndedOverlay } from '@/screens/auth/SessionEndedOverlay';
import { DebugButton } from '@/screens/debug/DebugButton';
import { StoragePermissionModal } from '@/screens/library/StoragePermissionModal';
import { ProcessingModal } from '@/screens/score/ProcessingModal';
import { FeedbackConfirmModal } from '@/screens/waiting/FeedbackConfirmModal';
import { FeedHowToSubscribeModal } from '@/screens/waiting/FeedHowToSubscribeModal';
import { NetPromoterScoreModal } from '@/screens/waiting/NetPromoterScoreModal';
import { useValues } from '@/store';
import { NewAlertNotifications } from '@/ui';
import { AppModalsContainer } from './AppModalsContainer';

/** All sheets, dialogs and toasts above the screens. Features open them through the store or by an event. */
export function AppSheets() {
  const [hasSessionEnded] = useValues([getHasSessionEnded]);
  return (
    <>
      <RatingScoreSheet />
      <ProcessingModal />
      <AlertNotification />
      <NewAlertNotifications />
      <ActionSheetModal />
      <StoragePermissionModal />
      <DateTimePickerModal />
      <AppTransparencyModal />
      <DebugButton />
      {/* No screen opens these four today. */}
      <Dialog />
      <FeedHowToSubscribeModal />
      <NetPromoterScoreModal />
      <FeedbackConfirmModal />
      <SessionEndedOverlay />
      {/* Remounts when a session ends, so that the sign-in dialog is above the overlay that opens then. */}
      <AppModalsContainer key={String(hasSessionEnded)} />
    </>
  );
}
