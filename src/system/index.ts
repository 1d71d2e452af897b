export { Orientation, permissions } from '@platform';
export { appEventsEmitter } from './appEventsEmitter';
export { checkConnection, checkConnectionSafely, ensureNetwork, NoConnectionError } from './connection';
export { AppStateContainer, OrientationContainer, useNetworkState } from './deviceWatchers';
export { listenToHardwareKeys } from './listenToHardwareKeys';
export { alertIfNotStored, alertOnceIfNotStored } from './storageAlerts';
export { PlainModal } from './PlainModal';
export { systemThunks } from './systemThunks';
export { useSheetPresentable } from './useSheetPresentable';
