import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useFocusEffect } from '@react-navigation/native';
import type { OwnCopies } from './perScreenCopies';

interface Ways<Value> {
  putBack: (value: Value) => void;
  /** For a screen that was covered before it had anything. */
  load: () => void;
  /** Where an answer may change it while it's covered. */
  copies?: { of: OwnCopies<Value>; id: number };
}

/**
 * What the store holds once, such as "the open course", is that of the screen in front. A screen that comes back to the
 * front puts its own there again; until then it goes on drawing it. `current` is nothing while the store has another's.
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
  useFocusEffect(
    useCallback(() => {
      if (hasOpened.current) newest.current();
      hasOpened.current = true;
    }, []),
  );
  return current ?? own;
}
