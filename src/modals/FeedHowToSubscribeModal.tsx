/*
 * Shows a hint card while its flag in the store is true. The link button and the card's `onClose`
 * share one action that sets the flag to false, so the next opening needs a new dispatch.
 */
import { changeHowToSubscribeModalVisibility, getHowToSubscribeModalVisibility } from '@/legacy/modal';
import { strings } from '@/locale';
import { useActions, useValues } from '@/store';
import { LinkButton } from '@/ui';
import { HintCard } from './HintCard';

/** Tells how to follow a composer. */
export function FeedHowToSubscribeModal() {
  const [isVisible] = useValues([getHowToSubscribeModalVisibility]);
  const { closeModal } = useActions({ closeModal: () => changeHowToSubscribeModalVisibility(false) });
  return (
    <HintCard isVisible={isVisible} onClose={closeModal} title={strings('feed.modal.title')} message={strings('feed.modal.message')}>
      <LinkButton text={strings('feed.modal.cancel')} onPress={closeModal} />
    </HintCard>
  );
}
