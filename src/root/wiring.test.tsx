/*
 * Tests the app's wiring from end to end with the real store: a tap on a link in a comment has to
 * reach the navigation, and a sign-out has to reach the cached files. Both effects happen
 * asynchronously after the action, so the tests poll for them.
 */
import { Text } from 'react-native';
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { fileTestControls } from '@platform/storage/fileSystem';
import { buildTimeConfig, systemStoreChunk } from '@/core';
import { getMistakesPath, recordingPath } from '@/modules/autograde/takeFiles';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { hqSoundfontPath } from '@/modules/score/soundfontThunks';
import { parseText } from '@/records/commentLinks';
import { switchUser, store, StoreProvider } from '@/store';
import { InitStoreChunksContainer } from './startUp/InitStoreChunksContainer';
import { SetupApiContainer } from './startUp/SetupApiContainer';
import './wiring';

test('a link to a score in a comment opens the score in the app', async () => {
  const navigate = vi.spyOn(NavigationService, 'navigate');
  // The link uses the web host of this build, so the app can recognise it as its own. Of its two
  // ids, the navigation is expected to receive the score's, 1001, and not the user's, 2.
  const link = `${buildTimeConfig.webHost}/user/2/scores/1001`;
  render(
    <StoreProvider store={store}>
      <InitStoreChunksContainer>
        <SetupApiContainer>
          <Text>{parseText(`Like ${link}`)}</Text>
        </SetupApiContainer>
      </InitStoreChunksContainer>
    </StoreProvider>,
  );
  await screen.findByText(link);
  store.dispatch(systemStoreChunk.actions.setNetwork({ isConnected: true, type: 'wifi' }));
  await userEvent.click(screen.getByText(link));
  // The tap returns before the navigation happens, so wait for the call before checking its
  // arguments.
  await vi.waitFor(() => expect(navigate).toHaveBeenCalled());
  expect(navigate).toHaveBeenCalledWith(Screen.score, {
    score: expect.objectContaining({ id: 1001 }),
    isDeepLink: true,
  });
});

test('a sign-out deletes the user’s last take and exports, but not the HQ sound', async () => {
  store.dispatch(switchUser(1));
  const files = [recordingPath, getMistakesPath(recordingPath), '/device/caches/My_Song.pdf', hqSoundfontPath];
  for (const path of files) await fileTestControls.put(path, 'a song');
  store.dispatch(switchUser());
  // Once only the sound's folder is listed, the take, its mistakes and the PDF are gone. The file
  // inside that folder is checked separately below.
  await vi.waitFor(async () => expect(await fileTestControls.list('/device/caches')).toEqual(['soundfonts']));
  expect(await fileTestControls.read(hqSoundfontPath)).toBe('a song');
});
