import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useOnFocus } from './navigationHooks';
import type { OwnCopies } from './perScreenStates';

interface Ways<Value> {
  putBack: (value: Value) => void;
  /** Called instead of `putBack` if the screen was covered before its data had loaded. */
  load: () => void;
  /** Lets late responses change the screen's copy while the screen is covered. */
  copies?: { of: OwnCopies<Value>; id: number };
}

/**
 * Returns a screen's data for which the store has only one place, such as "the open course". While the store has the
 * data of another screen, `current` must be undefined, and the screen's own copy is returned. When the screen is in
 * front again, `putBack` should put the copy back into the store.
 */
export function usePerScreenState<Value extends object>(current: Value | undefined, ways: Ways<Value>) {
  const [own, setOwn] = useState(current);
  if (current && current !== own) setOwn(current);
  const { of: copies, id = 0 } = ways.copies ?? {};
  useEffect(() => copies?.hold(id, (change) => setOwn((held) => held && change(held))), [copies, id]);

  function resume() {
    if (current) return;
    if (own) ways.putBack(own);
    else ways.load();
  }
  const newest = useRef(resume);
  useLayoutEffect(() => void (newest.current = resume));
  const hasOpened = useRef(false);
  useOnFocus(() => {
    if (hasOpened.current) newest.current();
    hasOpened.current = true;
  }, []);
  return current ?? own;
}
