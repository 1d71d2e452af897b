import { ActionSheetModal } from '@/modals/ActionSheetModal';
import { AlertNotification } from '@/modals/AlertNotification';
import { DateTimePickerModal } from '@/modals/DateTimePickerModal';
import { AppTransparencyModal } from '@/modules/analytics/AppTransparencyModal';
import { RatingScoreSheet } from '@/modules/rating/RatingScoreSheet';
import { ForcedLogoutContainer } from '@/screens/auth/ForcedLogoutContainer';
import { DebugButton } from '@/screens/debug/DebugButton';
import { StoragePermissionModal } from '@/screens/library/StoragePermissionModal';
import { ProcessingModal } from '@/screens/score/ProcessingModal';
import { NewAlertNotifications } from '@/ui';
import { AppModalsContainer } from './AppModalsContainer';
import { UnopenedSheets } from './UnopenedSheets';

/** All that may lie over the screens. Features open it through the store or by an event. */
export const AppSheets = () => (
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
    <ForcedLogoutContainer />
    <AppModalsContainer />
    <UnopenedSheets />
  </>
);
