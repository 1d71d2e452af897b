import { type ComponentProps, useEffect } from 'react';
import { act } from '@testing-library/react';
import { vi } from 'vitest';
import type * as bridge from '@/modules/score/rzn';

type EngineProps = ComponentProps<typeof bridge.RZNView>;
type EventName = Extract<keyof EngineProps, `on${string}`>;

/** Props of the mounted views, the newest last. */
const views: EngineProps[] = [];
const getProps = () => views.at(-1)!;

/** Replaces the engine's view in tests. Renders nothing; `engine.emit` triggers its events. */
export function RZNView(props: EngineProps) {
  useEffect(() => {
    views.push(props);
    return () => void views.splice(views.indexOf(props), 1);
  });
  return null;
}

export const engine = {
  getProps,
  /** Waits until exactly one view is mounted and shows this file. */
  waitFor: (file: RegExp) =>
    vi.waitUntil(() => views.length === 1 && file.test((getProps().source as { uri: string }).uri)),
  emit: (name: EventName, nativeEvent: object) =>
    act(() => (getProps()[name] as (event: { nativeEvent: object }) => void)({ nativeEvent })),
  load: () =>
    engine.emit('onLoaded', {
      status: 0,
      meta: { title: 'Song', totalPages: 5, parts: [{ partName: 'Piano', volume: 80 }] },
    }),
};
