import { useEffect, useState } from 'react';
import { AppState, type AppStateStatus } from 'react-native';

/** The app's state; `onChange` hears of each new one. `dependencies` names what `onChange` reads. */
export function useAppState(onChange?: (state: AppStateStatus) => void, dependencies: readonly unknown[] = []) {
  const [appState, setAppState] = useState(AppState.currentState);
  useEffect(() => {
    function take(next: AppStateStatus) {
      if (next === appState) return;
      setAppState(next);
      onChange?.(next);
    }
    // It may have changed since the component was drawn.
    take(AppState.currentState);
    const subscription = AppState.addEventListener('change', take);
    return () => subscription.remove();
    // oxlint-disable-next-line react/exhaustive-deps
  }, [appState, ...dependencies]);
  return appState;
}
