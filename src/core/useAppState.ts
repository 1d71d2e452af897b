import { useEffect, useState } from 'react';
import { AppState, type AppStateStatus } from 'react-native';

/** Returns the app's state, such as "active". `dependencies` lists the values that `onChange` uses. */
export function useAppState(onChange?: (state: AppStateStatus) => void, dependencies: readonly unknown[] = []) {
  const [appState, setAppState] = useState(AppState.currentState);
  useEffect(() => {
    function handleChange(nextState: AppStateStatus) {
      if (nextState === appState) return;
      setAppState(nextState);
      onChange?.(nextState);
    }
    // The state may have changed since the component was rendered.
    handleChange(AppState.currentState);
    const subscription = AppState.addEventListener('change', handleChange);
    return () => subscription.remove();
    // oxlint-disable-next-line react/exhaustive-deps
  }, [appState, ...dependencies]);
  return appState;
}
