import { type ComponentProps, useEffect, useState } from 'react';
import { Image as WebImage, type ImageBackgroundProps, StyleSheet, View } from 'react-native-web';
import { fileSystem } from '../storage/fileSystem';

type Props = ComponentProps<typeof WebImage>;

/** Matches images that ship with the app: "asset:/custom/<file>" on Android, only the file name on iOS. */
const bundledImagePattern = /^(?:asset:\/custom\/)?([^/:]+\.\w+)$/;

const getWebUrl = (uri: string) => uri.replace(bundledImagePattern, '/assets/custom/$1');

const deviceFilePattern = /^(?:file:\/\/)?\/device\//;

/** Returns the URL of an image for the browser, or undefined while a file on the device is being read. */
function useWebUrl(uri: string | undefined) {
  const isDeviceFile = !!uri && deviceFilePattern.test(uri);
  const [file, setFile] = useState<{ uri: string; webUrl: string }>();
  useEffect(() => {
    if (!isDeviceFile) return undefined;
    let isCurrent = true;
    const updateWebUrl = (webUrl: string) => isCurrent && setFile({ uri, webUrl });
    // If the file is missing, use its path, which fails to load like any other broken image.
    fileSystem.url(uri).then(updateWebUrl, () => updateWebUrl(uri));
    return () => {
      isCurrent = false;
    };
  }, [uri, isDeviceFile]);
  if (isDeviceFile) return file?.uri === uri ? file.webUrl : undefined;
  return uri && getWebUrl(uri);
}

/** An image from the web, from the app's own images or from a file on the device. */
function PhoneImage({ source, ...rest }: Props) {
  const uriSource = source && typeof source === 'object' && 'uri' in source ? source : undefined;
  const uri = useWebUrl(uriSource?.uri);
  // React Native accepts the tint as a style, but react-native-web wants a prop and logs a warning otherwise.
  const { tintColor: styleTintColor } = StyleSheet.flatten(rest.style) ?? {};
  const tintColor = rest.tintColor ?? styleTintColor;
  const style = styleTintColor ? [rest.style, { tintColor: undefined }] : rest.style;
  // The key remounts the image for a new tint: Safari doesn't repaint it if only the color of its filter changes.
  return (
    <WebImage
      {...rest}
      key={String(tintColor)}
      tintColor={tintColor}
      style={style}
      source={uriSource ? { ...uriSource, uri } : source}
    />
  );
}

export const Image = Object.assign(PhoneImage, {
  getSize: (uri: string, onSuccess: (width: number, height: number) => void, onFailure?: (error: unknown) => void) =>
    WebImage.getSize(getWebUrl(uri), onSuccess, onFailure),
  resolveAssetSource: (source: { uri: string }) => ({ ...source, uri: getWebUrl(source.uri) }),
  prefetch: (uri: string) => WebImage.prefetch(getWebUrl(uri)),
});

export const ImageBackground = ({ style, imageStyle, children, ...rest }: ImageBackgroundProps) => (
  <View style={style}>
    <Image {...rest} style={[StyleSheet.absoluteFill, imageStyle]} />
    {children}
  </View>
);
