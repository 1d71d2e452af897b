import { vi } from 'vitest';
import { createStorage, getStorageNames } from '@platform';
import { setNetwork } from '@platform/device/netInfo';
import { fileTestControls } from '@platform/storage/fileSystem';
import { fileSystem, systemStoreChunk } from '@/core';
import { setEventReporter } from '@/reporting';
import { switchUser, resetStoreState, store } from '@/store';
import { callTestControl, createAccessToken } from '../../service/testClient';
import { prepareApp } from './app.test.setup';
import { authStoreChunk } from './auth/authStoreChunk';
import { NavigationService } from './navigation/NavigationService';
import { Screen, type ScreenName } from './navigation/screenNames';
import type { ScoreRecord } from './score/scoreRecord';
import { scoreStoreChunk } from './score/scoreStoreChunk';

prepareApp();

export const reportEvent = vi.fn<(title?: string, params?: object) => void>();
setEventReporter(reportEvent);
export const getReportedTitles = () => reportEvent.mock.calls.map(([title = '']) => title);
/** Returns the parameters of each reported event with this title. */
export const getReportedParams = (title: string) =>
  reportEvent.mock.calls.filter(([name]) => name === title).map(([, params]) => params as Record<string, unknown>);

export const cacheRoot = '/device/tmp/Cached';
/** Cache folder for the score files of guests. */
export const guestCacheFolder = `${cacheRoot}/guests`;
export const documentsFolder = '/device/documents';

export function setConnected(isConnected: boolean) {
  const network = { isConnected, type: 'wifi' };
  setNetwork(network);
  return store.dispatch(systemStoreChunk.actions.setNetwork(network));
}

export const listFiles = (folder: string) => fileTestControls.list(folder).catch(() => []);
export const { put: putFile, read: readFile } = fileTestControls;

/** Resets the service and the app, which is then online and signed out, without score files or persisted state. */
export async function resetApp() {
  await callTestControl('reset', {});
  for (const name of getStorageNames()) if (name.endsWith('-persist')) createStorage(name).clear();
  store.dispatch(switchUser());
  store.dispatch(resetStoreState());
  setConnected(true);
  reportEvent.mockClear();
  for (const folder of [cacheRoot, documentsFolder]) {
    for (const name of await listFiles(folder)) await fileSystem.delete(`${folder}/${name}`);
  }
}

export async function signIn(id: number) {
  const { setToken, setUser } = authStoreChunk.actions;
  const token = await createAccessToken(id);
  store.dispatch(switchUser(id));
  store.dispatch(setToken(token));
  store.dispatch(setUser({ id, name: null, email: null, avatar: null }));
}

/** Sets what the service returns for the next download of this score's file. */
export const setNextFileResponse = (id: number, response: object = { body: `notes of ${id}` }) =>
  callTestControl('next', { path: `/files/scores/${id}-*`, ...response });

/** Replaces the navigation with a mock in which this screen is in front. Returns the mock. */
export function mockCurrentScreen(name: ScreenName, params?: object) {
  const goBack = vi.fn();
  const container = {
    isReady: () => true,
    canGoBack: () => true,
    getCurrentRoute: () => ({ name, params }),
    goBack,
    dispatch: vi.fn(),
  };
  NavigationService.setContainer(container as never);
  return container;
}

/** Makes the app believe that the user is on a score's screen or, if `score` is null, on the Browse tab. */
export function mockOpenScore(score: ScoreRecord | null) {
  store.dispatch(scoreStoreChunk.actions.setCurrentScore(score));
  return score ? mockCurrentScreen(Screen.score, { score }) : mockCurrentScreen(Screen.browse);
}
