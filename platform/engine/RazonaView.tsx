import { type Ref, useEffect, useLayoutEffect, useRef } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { ScoreSession } from './scoreSession';
import type { ScoreSource, ViewEvents, ViewSettings } from './viewEvents';

type Handlers = { [Name in keyof ViewEvents]?: (event: { nativeEvent: ViewEvents[Name] }) => void };

export interface RazonaViewProps extends ViewSettings, Handlers {
  /** A new object means a new load. */
  source?: ScoreSource;
  /** Without one it fills its parent. */
  style?: StyleProp<ViewStyle>;
  ref?: Ref<View>;
}

/** Draws a score and plays it. */
export function RazonaView({ source, style = StyleSheet.absoluteFill, ref, ...props }: RazonaViewProps) {
  const host = useRef<HTMLDivElement>(null);
  const session = useRef<ScoreSession>(null);
  const latest = useRef(props);

  // The screen still listens when a layout effect ends: it must hear that playback has paused.
  useLayoutEffect(() => {
    const opened = new ScoreSession(host.current!, (name, payload) => {
      const handler = latest.current[name] as ((event: { nativeEvent: typeof payload }) => void) | undefined;
      handler?.({ nativeEvent: payload });
    });
    session.current = opened;
    return () => opened.close();
  }, []);

  useLayoutEffect(() => {
    latest.current = props;
    session.current?.set(props);
  });

  useEffect(() => {
    if (source?.uri) void session.current?.load(source);
  }, [source]);

  return (
    <View ref={ref} style={style}>
      {/* A browser that translates the page would take the words out of the drawing. */}
      <div ref={host} data-testid="score-view" translate="no" />
    </View>
  );
}
