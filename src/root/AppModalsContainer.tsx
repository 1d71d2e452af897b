import { AuthModal } from '@/screens/auth/AuthModal';
import { AuthTourModalContainer } from '@/screens/auth/AuthTourModalContainer';
import { PlainModal } from '@/system';

/** Dialogs that any screen may open. */
export const AppModalsContainer = () => (
  <>
    <AuthModal />
    <PlainModal />
    <AuthTourModalContainer />
  </>
);
