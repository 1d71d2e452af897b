import { AuthModal } from '@/screens/auth/AuthModal';
import { AuthTourModalContainer } from '@/screens/auth/AuthTourModalContainer';
import { PlainModal } from '@/system';

/** Dialogs that any screen can open. */
export const AppModalsContainer = () => (
  <>
    <AuthModal />
    <PlainModal />
    <AuthTourModalContainer />
  </>
);
