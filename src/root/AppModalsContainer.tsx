import { AuthModal } from '@/modals/AuthModal';
import { AuthTourModalContainer } from '@/modals/AuthTourModalContainer';
import { PlainModal } from '@/system';

/** Dialogs that any screen may open. */
export const AppModalsContainer = () => (
  <>
    <AuthModal />
    <PlainModal />
    <AuthTourModalContainer />
  </>
);
