/*
 * Shows a hint whose visibility is kept in the store, so it closes by dispatching false, not by
 * local state.
 */
import { changeHowToSubscribeModalVisibility, getHowToSubscribeModalVisibility } from '@/legacy/modal';
import { translate } from '@/locale';
import { useActions, useValues } from '@/store';
import { HintModal, LinkButton } from '@/ui';

/** Explains how to follow a composer. Nothing opens it today. */
export function FeedHowToSubscribeModal() {
  const [isVisible] = useValues([getHowToSubscribeModalVisibility]);
  // Shared by the modal's own close handler and the cancel link, so both end in the same state.
  const { closeModal } = useActions({ closeModal: () => changeHowToSubscribeModalVisibility(false) });
  return (
    <HintModal
      isVisible={isVisible}
      onClose={closeModal}
      title={translate('feed.modal.title')}
      message={translate('feed.modal.message')}
    >
      <LinkButton text={translate('feed.modal.cancel')} onPress={closeModal} />
    </HintModal>
  );
}
