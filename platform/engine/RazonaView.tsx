import { type Ref, useEffect, useLayoutEffect, useRef } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { ScoreSession } from './scoreSession';
import type { ScoreSource, ViewEvents, ViewSettings } from './viewEvents';

type Handlers = { [Name in keyof ViewEvents]?: (event: { nativeEvent: ViewEvents[Name] }) => void };

export interface RazonaViewProps extends ViewSettings, Handlers {
  /** The score to show. A new object reloads it, even if the values are the same. */
  source?: ScoreSource;
  /** Fills the parent by default. */
  style?: StyleProp<ViewStyle>;
  ref?: Ref<View>;
}

/** Renders a score and plays it. */
export function RazonaView({ source, style = StyleSheet.absoluteFill, ref, ...props }: RazonaViewProps) {
  const hostRef = useRef<HTMLDivElement>(null);
  const sessionRef = useRef<ScoreSession>(null);
  const latestProps = useRef(props);

  // Closing the session pauses playback. The screen must still get that event, and the cleanup of a layout effect runs
  // before the screen removes its listeners.
  useLayoutEffect(() => {
    const newSession = new ScoreSession(hostRef.current!, (name, payload) => {
      const handler = latestProps.current[name] as ((event: { nativeEvent: typeof payload }) => void) | undefined;
      handler?.({ nativeEvent: payload });
    });
    sessionRef.current = newSession;
    return () => newSession.close();
  }, []);

  useLayoutEffect(() => {
    latestProps.current = props;
    sessionRef.current?.applyProps(props);
  });

  useEffect(() => {
    if (source?.uri) void sessionRef.current?.load(source);
  }, [source]);

  return (
    <View ref={ref} style={style}>
      {/* The browser's page translation would remove the words from the drawing. */}
      <div ref={hostRef} data-testid="score-view" translate="no" />
    </View>
  );
}
