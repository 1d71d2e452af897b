import { type ComponentProps, useEffect, useState } from 'react';
import { Image as WebImage, type ImageBackgroundProps, StyleSheet, View } from 'react-native-web';
import { fileSystem } from '../storage/fileSystem';

type Props = ComponentProps<typeof WebImage>;

/** Pictures that ship with the app: "asset:/custom/<file>" on Android, the bare name on iOS. */
const bundledPicture = /^(?:asset:\/custom\/)?([^/:]+\.\w+)$/;

const webAddress = (uri: string) => uri.replace(bundledPicture, '/assets/custom/$1');

const deviceFile = /^(?:file:\/\/)?\/device\//;

/** Where the browser finds a picture. The address of a file on the device takes a moment. */
function useAddress(uri: string | undefined) {
  const isDeviceFile = !!uri && deviceFile.test(uri);
  const [file, setFile] = useState<{ uri: string; address: string }>();
  useEffect(() => {
    if (!isDeviceFile) return undefined;
    let isCurrent = true;
    const show = (address: string) => isCurrent && setFile({ uri, address });
    // A missing file keeps its path, which then fails to load like any other broken picture.
    fileSystem.url(uri).then(show, () => show(uri));
    return () => {
      isCurrent = false;
    };
  }, [uri, isDeviceFile]);
  if (isDeviceFile) return file?.uri === uri ? file.address : undefined;
  return uri && webAddress(uri);
}

/** React Native's image, which also finds pictures of the app and files on the device. */
function ImageWithAddress({ source, ...rest }: Props) {
  const single = source && typeof source === 'object' && 'uri' in source ? source : undefined;
  const uri = useAddress(single?.uri);
  // A phone takes the tint as a style; the library wants it as a property, and warns.
  const { tintColor: styled } = StyleSheet.flatten(rest.style) ?? {};
  const tintColor = rest.tintColor ?? styled;
  const style = styled ? [rest.style, { tintColor: undefined }] : rest.style;
  // Safari goes on showing the old tint: it doesn't draw a picture anew when only its filter's colour has changed.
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
