import { type ComponentProps, useEffect } from 'react';
import { act } from '@testing-library/react';
import { vi } from 'vitest';
import type * as bridge from '@/modules/score/rzn';

type EngineProps = ComponentProps<typeof bridge.RZNView>;
type EventName = Extract<keyof EngineProps, `on${string}`>;

/** Props of the mounted views, the newest last. */
const viewProps: EngineProps[] = [];
const getProps = () => viewProps.at(-1)!;

/** Replaces the engine's view in tests. Renders nothing; `engine.emit` triggers its events. */
export function RZNView(props: EngineProps) {
  useEffect(() => {
    viewProps.push(props);
    return () => void viewProps.splice(viewProps.indexOf(props), 1);
  });
  return null;
}

export const engine = {
  getProps,
  /** Waits until exactly one view is mounted and shows this file. */
  waitForFile: (file: RegExp) =>
    vi.waitUntil(() => viewProps.length === 1 && file.test((getProps().source as { uri: string }).uri)),
  emit: (name: EventName, nativeEvent: object) =>
    act(() => (getProps()[name] as (event: { nativeEvent: object }) => void)({ nativeEvent })),
  /** Like the engine, reports the page in view at the same time. Each page has ten bars. */
  emitLoaded: (current = 1) =>
    act(() => {
      engine.emit('onLoaded', {
        status: 0,
        meta: { title: 'Song', totalPages: 5, parts: [{ partName: 'Piano', volume: 80 }] },
      });
      engine.emitPage(current);
    }),
  emitPage: (current: number) => engine.emit('onChangePage', { total: 5, current, firstBarIndex: 10 * (current - 1) }),
};
