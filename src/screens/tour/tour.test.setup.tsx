import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { ReducedMotionConfig, ReduceMotion } from 'react-native-reanimated';
import { afterEach, beforeEach, vi } from 'vitest';
import { testHooks as device } from '@platform/testHooks';
import { abStoreChunk } from '@/core';
import { changeNotificationSubscribeStatus } from '@/legacy/notifications';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { waitForAnswersSave } from '@/modules/quiz/quizThunks';
import { resetApp } from '@/modules/startedApp.test.setup';
import { store } from '@/store';
import { createAccessToken } from '../../../service/testClient';

export const getRoutes = () => NavigationService.getState()?.routes.map(({ name }) => name);

export const advanceTime = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));

/** Repeats a check until it passes, because the service takes time. Lists need the fake timers to advance, too. */
export async function waitUntil<Result>(check: () => Result, tries = 200): Promise<Result> {
  await advanceTime(20);
  try {
    return check();
  } catch (error) {
    if (tries === 0) throw error;
    return waitUntil(check, tries - 1);
  }
}

export async function press(name: string | RegExp, role = 'button') {
  fireEvent.click(await waitUntil(() => screen.getByRole(role, { name })));
  await advanceTime(300);
}

export const setExperiments = (variations: Record<number, number>) =>
  store.dispatch(
    abStoreChunk.actions.setExperiments(
      Object.entries(variations).map(([id, variation]) => ({
        id: Number(id),
        variation,
        name: id,
        file: '',
        variationsCount: 2,
      })),
    ),
  );

export async function signInAnna() {
  store.dispatch(authStoreChunk.actions.setToken(await createAccessToken(1)));
  store.dispatch(authStoreChunk.actions.setUser({ id: 1, name: 'anna', email: null, avatar: null }));
}

beforeEach(async () => {
  await resetApp();
  // The simulated page plays no animations, so elements that fade in would stay invisible.
  render(<ReducedMotionConfig mode={ReduceMotion.Always} />);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  store.dispatch(changeNotificationSubscribeStatus(null));
  marketingStorage.clear();
  device.permission('notifications', 'prompt', 'granted');
  device.clearCalls();
});
afterEach(async () => {
  // When an open quiz unmounts, it saves its answers and then reloads them. Wait, so that the next test isn't affected.
  cleanup();
  await waitForAnswersSave();
  await advanceTime(0);
  vi.useRealTimers();
});
