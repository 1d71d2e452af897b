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

/** What the device is doing now. The containers of the system layer keep it current. */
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
    appState: AppState.currentState as string,
    /** How the device is held; `orientation` is how the app is drawn. */
    deviceOrientation: null as OrientationType | null,
    isConfirmModalVisible: false,
    isPlainModalVisible: false,
    locale: 'en',
    lockOrientation: null as OrientationType | null,
    orientation: null as OrientationType | null,
    /** Null until the device has answered for the first time. */
    network: null as Network | null,
    plainModalComponent: null as ComponentType | null,
  },
});

/** Known to be without a network: not before the device has answered. */
export const getIsOffline = (state: RootState) => systemStoreChunk.props.getNetwork(state)?.isConnected === false;
