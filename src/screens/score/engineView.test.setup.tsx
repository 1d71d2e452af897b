import { type ComponentProps, useEffect } from 'react';
import { act } from '@testing-library/react';
import { vi } from 'vitest';
import type * as bridge from '@/modules/score/rzn';

type EngineProps = ComponentProps<typeof bridge.RZNView>;
type EventName = Extract<keyof EngineProps, `on${string}`>;

/** Of the views on screen, the newest last. */
const views: EngineProps[] = [];
const getProps = () => views.at(-1)!;

/** Stands in for the engine's view: it draws nothing and says what a test has it say. */
export function RZNView(props: EngineProps) {
  useEffect(() => {
    views.push(props);
    return () => void views.splice(views.indexOf(props), 1);
  });
  return null;
}

export const engine = {
  getProps,
  /** Until one view is there, with a file of this name. */
  waitFor: (file: RegExp) =>
    vi.waitUntil(() => views.length === 1 && file.test((getProps().source as { uri: string }).uri)),
  tell: (name: EventName, nativeEvent: object) =>
    act(() => (getProps()[name] as (event: { nativeEvent: object }) => void)({ nativeEvent })),
  load: () =>
    engine.tell('onLoaded', {
      status: 0,
      meta: { title: 'Song', totalPages: 5, parts: [{ partName: 'Piano', volume: 80 }] },
    }),
};
