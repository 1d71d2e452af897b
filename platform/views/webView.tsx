import { View, type StyleProp, type ViewStyle } from 'react-native';

interface WebViewProps {
  source?: { uri?: string };
  onLoadEnd?: () => void;
  androidLayerType?: 'none' | 'software' | 'hardware';
  style?: StyleProp<ViewStyle>;
}

/** A page of others inside the app, kept apart from it. Without an address there is nothing to load, and nothing loads. */
export function WebView({ source, onLoadEnd, style }: WebViewProps) {
  return (
    <View style={[{ flex: 1 }, style]}>
      {source?.uri && (
        <iframe
          title="Web page"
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
