import { ActionSheetModal } from '@/modals/ActionSheetModal';
import { AlertNotification } from '@/modals/AlertNotification';
import { DateTimePickerModal } from '@/modals/DateTimePickerModal';
import { Dialog } from '@/modals/Dialog';
import { AppTransparencyModal } from '@/modules/analytics/AppTransparencyModal';
import { RatingScoreSheet } from '@/modules/rating/RatingScoreSheet';
import { FeedHowToSubscribeModal } from '@/screens/activity/FeedHowToSubscribeModal';
import { ForcedLogoutContainer } from '@/screens/auth/ForcedLogoutContainer';
import { DebugButton } from '@/screens/debug/DebugButton';
import { FeedbackConfirmModal } from '@/screens/feedback/FeedbackConfirmModal';
import { NetPromoterScoreModal } from '@/screens/feedback/NetPromoterScoreModal';
import { StoragePermissionModal } from '@/screens/library/StoragePermissionModal';
import { ProcessingModal } from '@/screens/score/ProcessingModal';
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
