import { useEffect } from 'react';
import { AppState } from 'react-native';
import { NetInfo, Orientation } from '@platform';
import { systemStoreChunk } from '@/core';
import { useActions } from '@/store';

/** Keeps the app state in the store up to date. The initial value may date from before the user opened the app. */
export function AppStateContainer() {
  const { setAppState } = useActions(systemStoreChunk.actions);
  useEffect(() => {
    setAppState(AppState.currentState);
    const subscription = AppState.addEventListener('change', setAppState);
    return () => subscription.remove();
  }, [setAppState]);
  return null;
}

/** Updates the store when the orientation of the app, that of the device or the orientation lock changes. */
export function OrientationContainer() {
  const { setOrientation, setDeviceOrientation, setLockOrientation } = useActions(systemStoreChunk.actions);
  useEffect(() => {
    Orientation.addOrientationListener(setOrientation);
    Orientation.addDeviceOrientationListener(setDeviceOrientation);
    Orientation.addLockListener(setLockOrientation);
    return () => {
      Orientation.removeOrientationListener(setOrientation);
      Orientation.removeDeviceOrientationListener(setDeviceOrientation);
      Orientation.removeLockListener(setLockOrientation);
    };
  }, [setOrientation, setDeviceOrientation, setLockOrientation]);
  return null;
}

/** Keeps the network state in the store up to date. Reads it again when `refreshKey` changes. */
export function useNetworkState(refreshKey: unknown) {
  const { setNetwork } = useActions(systemStoreChunk.actions);
  useEffect(() => {
    void NetInfo.fetch().then(setNetwork);
    return NetInfo.addEventListener(setNetwork);
  }, [refreshKey, setNetwork]);
}
