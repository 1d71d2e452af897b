/*
 * Shows a hint card with a picture while its flag in the store is true. One button only closes it,
 * the other also leads to the system's settings.
 */
import { GeneralModule } from '@platform';
import { changeStoragePermissionModalVisibility, getStoragePermissionModalVisibility } from '@/legacy/modal';
import { strings } from '@/locale';
import { useActions, useValues } from '@/store';
import { images, LinkButton } from '@/ui';
import { HintCard } from './HintCard';

/** The user has refused the app their files: only the system's settings can allow them again. */
export function StoragePermissionModal() {
  const [isVisible] = useValues([getStoragePermissionModalVisibility]);
  const { closeModal } = useActions({ closeModal: () => changeStoragePermissionModalVisibility(false) });

  // Closes the card first, so it's no longer open when the user comes back from the settings. The
  // native call isn't awaited, and its result isn't used: the card doesn't learn whether access
  // was granted.
  function openPermisssionStorageSettings() {
    closeModal();
    void GeneralModule.openPermisssionStorageSettings();
  }
  return (
    <HintCard
      isVisible={isVisible}
      onClose={closeModal}
      title={strings('permissions.storage.modal.title')}
      message={strings('permissions.storage.modal.message')}
      picture={images.storageSettings}
    >
      <LinkButton text={strings('permissions.storage.modal.cancel')} onPress={closeModal} />
      <LinkButton text={strings('permissions.storage.modal.settings')} onPress={openPermisssionStorageSettings} />
    </HintCard>
  );
}
