import type { ComponentType } from 'react';
import { AppState } from 'react-native';
import { createExtendedStoreChunk, type RootState } from '@/store';

export const OrientationType = {
  PORTRAIT: 'PORTRAIT',
  'PORTRAIT-UPSIDEDOWN': 'PORTRAIT-UPSIDEDOWN',
  'LANDSCAPE-LEFT': 'LANDSCAPE-LEFT',
  'LANDSCAPE-RIGHT': 'LANDSCAPE-RIGHT',
  'FACE-UP': 'FACE-UP',
  'FACE-DOWN': 'FACE-DOWN',
  UNKNOWN: 'UNKNOWN',
} as const;
export type OrientationType = keyof typeof OrientationType;

export interface Network {
  isConnected: boolean | null;
  type: string;
}

/** State of the device. `system/deviceWatchers.ts` updates its orientation, its network and the app state. */
export const systemStoreChunk = createExtendedStoreChunk('settings')({
  owner: {
    appState: 'device',
    deviceOrientation: 'device',
    isConfirmModalVisible: 'screen',
    isPlainModalVisible: 'screen',
    locale: 'device',
    lockOrientation: 'device',
    orientation: 'device',
    network: 'device',
    plainModalComponent: 'screen',
  },
  persist: [],

  initialState: {
    appState: AppState.currentState,
    /** How the device is held, while `orientation` is how the app is displayed. Both are null until they change. */
    deviceOrientation: null as OrientationType | null,
    isConfirmModalVisible: false,
    isPlainModalVisible: false,
    locale: 'en',
    lockOrientation: null as OrientationType | null,
    orientation: null as OrientationType | null,
    /** Null until the device has reported its network for the first time. */
    network: null as Network | null,
    plainModalComponent: null as ComponentType | null,
  },
});

/** Returns false while the network state is still unknown. */
export const getIsOffline = (state: RootState) => systemStoreChunk.props.getNetwork(state)?.isConnected === false;
