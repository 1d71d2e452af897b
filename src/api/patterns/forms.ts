import { useRef, useState } from 'react';
import { createUUID } from '@platform';

/** Sends a form once, however fast it is pressed: presses do nothing until `send` has ended. */
export function useSubmit<Args extends unknown[]>(send: (...args: Args) => Promise<unknown>) {
  const [isSending, setIsSending] = useState(false);
  // Two presses can come before the next render.
  const isLocked = useRef(false);

  function submit(...args: Args) {
    if (isLocked.current) return;
    isLocked.current = true;
    setIsSending(true);
    void send(...args).finally(() => {
      isLocked.current = false;
      setIsSending(false);
    });
  }
  return [submit, isSending] as const;
}

/** The key of what a form makes. Once the service has taken that, `renew` gives the key of the next. */
export function useFormKey() {
  const [key, setKey] = useState(createUUID);
  return [key, () => setKey(createUUID())] as const;
}
