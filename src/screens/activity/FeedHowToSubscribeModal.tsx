/*
 * Shows a hint card whose visibility is kept in the store, so other code can open it without a
 * reference to this component. The card's own closing and the link below the message clear the
 * same flag.
 */
import { changeHowToSubscribeModalVisibility, getHowToSubscribeModalVisibility } from '@/legacy/modal';
import { translate } from '@/locale';
import { useActions, useValues } from '@/store';
import { HintCard, LinkButton } from '@/ui';

/** Tells how to follow a composer. */
export function FeedHowToSubscribeModal() {
  const [isVisible] = useValues([getHowToSubscribeModalVisibility]);
  const { closeModal } = useActions({ closeModal: () => changeHowToSubscribeModalVisibility(false) });
  return (
    <HintCard
      isVisible={isVisible}
      onClose={closeModal}
      title={translate('feed.modal.title')}
      message={translate('feed.modal.message')}
    >
      <LinkButton text={translate('feed.modal.cancel')} onPress={closeModal} />
    </HintCard>
  );
}
