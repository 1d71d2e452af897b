import './image.css';
import { useLayoutEffect, useState } from 'react';
import { type ImageProps, StyleSheet, View } from 'react-native-web';
import { fileSystem } from '../storage/fileSystem';

interface Props extends Omit<ImageProps, 'source' | 'onLoad' | 'onError'> {
  /** A string is the URL of a library's own image, such as the back arrow of React Navigation. */
  source?: ImageProps['source'] | string;
  onLoad?: () => void;
  onError?: () => void;
}

/** Matches images that ship with the app: "asset:/custom/<file>" on Android, only the file name on iOS. */
const bundledImagePattern = /^(?:asset:\/custom\/)?([^/:]+\.\w+)$/;

const getWebUrl = (uri: string) => uri.replace(bundledImagePattern, '/assets/custom/$1');

const deviceFilePattern = /^(?:file:\/\/)?\/device\//;

/** Returns the URL of an image for the browser, or undefined while a file on the device is being read. */
function useWebUrl(uri: string | undefined) {
  const isDeviceFile = !!uri && deviceFilePattern.test(uri);
  const [fileUrl, setFileUrl] = useState<string>();
  // A layout effect, so that a reused image never shows its old file.
  useLayoutEffect(() => {
    if (!isDeviceFile) return undefined;
    let isCurrent = true;
    // If the file is missing, use its path, which fails to load like any other broken image.
    const urlPromise = fileSystem.url(uri).catch(() => uri);
    void urlPromise.then((url) => isCurrent && setFileUrl(url));
    return () => {
      isCurrent = false;
      setFileUrl(undefined);
      void urlPromise.then((url) => URL.revokeObjectURL(url));
    };
  }, [uri, isDeviceFile]);
  return isDeviceFile ? fileUrl : uri && getWebUrl(uri);
}

function getSourceUri(source: Props['source']) {
  if (typeof source === 'string') return source;
  return source && typeof source === 'object' && 'uri' in source ? source.uri : undefined;
}

/**
 * An image from the web, from the app's own images or from a file on the device. react-native-web's own version has
 * eight elements for a tinted icon and renders three times, which would make every screen open more slowly.
 */
function PhoneImage({ source, resizeMode = 'cover', tintColor, style, onLoad, onError, ...rest }: Props) {
  const uri = useWebUrl(getSourceUri(source));
  const tint = (tintColor ?? StyleSheet.flatten(style)?.tintColor) as string | undefined;
  const isStretched = resizeMode === 'stretch';
  if (!uri) return <View {...rest} style={[styles.frame, style]} />;
  const mask = `url("${uri}") center / ${isStretched ? '100% 100%' : resizeMode} no-repeat`;
  return (
    <View {...rest} style={[styles.frame, style]}>
      {tint ? (
        <div className="device-picture" style={{ backgroundColor: tint, WebkitMask: mask }} />
      ) : (
        <img
          // Without the key, a reused image would show its old picture until the new one has loaded.
          key={uri}
          src={uri}
          alt={rest['aria-label'] ?? rest.accessibilityLabel ?? ''}
          draggable={false}
          onLoad={onLoad}
          onError={({ currentTarget }) => {
            // Browsers would show a frame and an icon in place of the image.
            currentTarget.hidden = true;
            onError?.();
          }}
          className="device-picture"
          style={{ objectFit: isStretched ? 'fill' : (resizeMode as 'cover') }}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ frame: { overflow: 'hidden' } });

export const Image = Object.assign(PhoneImage, {
  resolveAssetSource: (source: { uri: string }) => ({ ...source, uri: getWebUrl(source.uri) }),
});
