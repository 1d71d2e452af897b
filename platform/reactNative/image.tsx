import { type ComponentProps, useEffect, useState } from 'react';
import { Image as WebImage, type ImageBackgroundProps, StyleSheet, View } from 'react-native-web';
import { fileSystem } from '../storage/fileSystem';

type Props = ComponentProps<typeof WebImage>;

/** Matches images that ship with the app: "asset:/custom/<file>" on Android, only the file name on iOS. */
const bundledPicture = /^(?:asset:\/custom\/)?([^/:]+\.\w+)$/;

const webAddress = (uri: string) => uri.replace(bundledPicture, '/assets/custom/$1');

const deviceFile = /^(?:file:\/\/)?\/device\//;

/** Returns the URL of an image for the browser, or undefined while a file on the device is being read. */
function useAddress(uri: string | undefined) {
  const isDeviceFile = !!uri && deviceFile.test(uri);
  const [file, setFile] = useState<{ uri: string; address: string }>();
  useEffect(() => {
    if (!isDeviceFile) return undefined;
    let isCurrent = true;
    const show = (address: string) => isCurrent && setFile({ uri, address });
    // If the file is missing, use its path, which fails to load like any other broken image.
    fileSystem.url(uri).then(show, () => show(uri));
    return () => {
      isCurrent = false;
    };
  }, [uri, isDeviceFile]);
  if (isDeviceFile) return file?.uri === uri ? file.address : undefined;
  return uri && webAddress(uri);
}

/** An image from the web, from the app's own images or from a file on the device. */
function ImageWithAddress({ source, ...rest }: Props) {
  const single = source && typeof source === 'object' && 'uri' in source ? source : undefined;
  const uri = useAddress(single?.uri);
  // React Native accepts the tint as a style, but react-native-web wants a prop and logs a warning otherwise.
  const { tintColor: styled } = StyleSheet.flatten(rest.style) ?? {};
  const tintColor = rest.tintColor ?? styled;
  const style = styled ? [rest.style, { tintColor: undefined }] : rest.style;
  // The key remounts the image for a new tint: Safari doesn't repaint it if only the color of its filter changes.
  return (
    <WebImage
      {...rest}
      key={String(tintColor)}
      tintColor={tintColor}
      style={style}
      source={single ? { ...single, uri } : source}
    />
  );
}

export const Image = Object.assign(ImageWithAddress, {
  getSize: (uri: string, success: (width: number, height: number) => void, failure?: (error: unknown) => void) =>
    WebImage.getSize(webAddress(uri), success, failure),
  resolveAssetSource: (source: { uri: string }) => ({ ...source, uri: webAddress(source.uri) }),
  prefetch: (uri: string) => WebImage.prefetch(webAddress(uri)),
});

export const ImageBackground = ({ style, imageStyle, children, ...rest }: ImageBackgroundProps) => (
  <View style={style}>
    <Image {...rest} style={[StyleSheet.absoluteFill, imageStyle]} />
    {children}
  </View>
);
