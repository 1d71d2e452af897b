import { ActionSheetModal } from '@/modals/actionSheet/ActionSheetModal';
import { DateTimePickerModal } from '@/modals/DateTimePickerModal';
import { Dialog } from '@/modals/Dialog';
import { FeedbackConfirmModal } from '@/modals/feedback/FeedbackConfirmModal';
import { FeedHowToSubscribeModal } from '@/modals/FeedHowToSubscribeModal';
import { ForcedLogoutContainer } from '@/modals/ForcedLogoutContainer';
import { NetPromoterScoreModal } from '@/modals/feedback/NetPromoterScoreModal';
import { RatingScoreSheet } from '@/modals/rating/RatingScoreSheet';
import { StoragePermissionModal } from '@/modals/StoragePermissionModal';
import { AppModalsContainer } from './AppModalsContainer';

/** All that features open over the screens, through the store or by an event. */
export const AppSheets = () => (
  <>
    <RatingScoreSheet />
    <ActionSheetModal />
    <NetPromoterScoreModal />
    <FeedbackConfirmModal />
    <StoragePermissionModal />
    <FeedHowToSubscribeModal />
    <Dialog />
    <DateTimePickerModal />
    <ForcedLogoutContainer />
    <AppModalsContainer />
  </>
);
