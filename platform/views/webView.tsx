import { useEffect, useRef } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { pressBack } from '../reactNative/backHandler';
import { getDeviceText } from '../texts';

interface WebViewProps {
  source?: { uri?: string };
  onLoadEnd?: () => void;
  androidLayerType?: 'none' | 'software' | 'hardware';
  style?: StyleProp<ViewStyle>;
}

/** Shows an external web page in a sandbox. Without a `uri`, it stays empty, and `onLoadEnd` isn't called. */
export function WebView({ source, onLoadEnd, style }: WebViewProps) {
  const frameRef = useRef<HTMLIFrameElement>(null);
  // The app doesn't get key events from an iframe. Our own pages send it a message when Escape is pressed.
  useEffect(() => {
    function handleMessage(message: MessageEvent) {
      if (message.data === 'Escape' && message.source === frameRef.current?.contentWindow) pressBack();
    }
    window.addEventListener('message', handleMessage);
    return () => window.removeEventListener('message', handleMessage);
  }, []);

  return (
    <View style={[{ flex: 1 }, style]}>
      {source?.uri && (
        <iframe
          ref={frameRef}
          title={getDeviceText('device.web_page')}
          src={source.uri}
          sandbox="allow-scripts allow-forms allow-popups allow-presentation"
          allow="fullscreen; encrypted-media"
          style={{ flex: 1, border: 0 }}
          onLoad={onLoadEnd}
        />
      )}
    </View>
  );
}
