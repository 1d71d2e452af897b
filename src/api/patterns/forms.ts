import { useRef, useState } from 'react';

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
