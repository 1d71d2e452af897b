/*
 * Shows a hint with two buttons, one to dismiss it and one for the system settings. Its visibility
 * is in the store and not in a prop, so code elsewhere can open it without rendering it. Closing
 * it in any of the offered ways sets the same flag to false.
 */
import { GeneralModule } from '@platform';
import { changeStoragePermissionModalVisibility, getStoragePermissionModalVisibility } from '@/legacy/modal';
import { translate } from '@/locale';
import { useActions, useValues } from '@/store';
import { HintModal, images, LinkButton } from '@/ui';

/** Shown if the user hasn't allowed access to files. Has a button for the system settings, where they can do so. */
export function StoragePermissionModal() {
  const [isVisible] = useValues([getStoragePermissionModalVisibility]);
  const { closeModal } = useActions({ closeModal: () => changeStoragePermissionModalVisibility(false) });

  function openPermisssionStorageSettings() {
    // Closes the hint first, so that it isn't still open when the user returns from the settings.
    closeModal();
    void GeneralModule.openPermisssionStorageSettings();
  }
  return (
    <HintModal
      isVisible={isVisible}
      onClose={closeModal}
      title={translate('permissions.storage.modal.title')}
      message={translate('permissions.storage.modal.message')}
      picture={images.storageSettings}
    >
      <LinkButton text={translate('permissions.storage.modal.cancel')} onPress={closeModal} />
      <LinkButton text={translate('permissions.storage.modal.settings')} onPress={openPermisssionStorageSettings} />
    </HintModal>
  );
}
