import { GeneralModule } from '@platform';
import { changeStoragePermissionModalVisibility, getStoragePermissionModalVisibility } from '@/legacy/modal';
import { translate } from '@/locale';
import { useActions, useValues } from '@/store';
import { HintModal, images, LinkButton } from '@/ui';

/** The user has refused the app their files: only the system's settings can allow them again. */
export function StoragePermissionModal() {
  const [isVisible] = useValues([getStoragePermissionModalVisibility]);
  const { closeModal } = useActions({ closeModal: () => changeStoragePermissionModalVisibility(false) });

  function openPermisssionStorageSettings() {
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
