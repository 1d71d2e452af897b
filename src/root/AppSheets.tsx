import { ActionSheetModal } from '@/modals/actionSheet/ActionSheetModal';
import { AlertNotification } from '@/modals/AlertNotification';
import { AppTransparencyModal } from '@/modals/AppTransparencyModal';
import { DateTimePickerModal } from '@/modals/DateTimePickerModal';
import { DebugButton } from '@/modals/DebugButton';
import { Dialog } from '@/modals/Dialog';
import { FeedbackConfirmModal } from '@/modals/feedback/FeedbackConfirmModal';
import { NetPromoterScoreModal } from '@/modals/feedback/NetPromoterScoreModal';
import { FeedHowToSubscribeModal } from '@/modals/FeedHowToSubscribeModal';
import { ForcedLogoutContainer } from '@/modals/ForcedLogoutContainer';
import { ProcessingModal } from '@/modals/ProcessingModal';
import { RatingScoreSheet } from '@/modals/rating/RatingScoreSheet';
import { StoragePermissionModal } from '@/modals/StoragePermissionModal';
import { NewAlertNotifications } from '@/ui';
import { AppModalsContainer } from './AppModalsContainer';

/** All that may lie over the screens. Features open it through the store or by an event. */
export const AppSheets = () => (
  <>
    <RatingScoreSheet />
    <ProcessingModal />
    <AlertNotification />
    <NewAlertNotifications />
    <ActionSheetModal />
    <NetPromoterScoreModal />
    <FeedbackConfirmModal />
    <StoragePermissionModal />
    <FeedHowToSubscribeModal />
    <Dialog />
    <DateTimePickerModal />
    <AppTransparencyModal />
    <DebugButton />
    <ForcedLogoutContainer />
    <AppModalsContainer />
  </>
);
