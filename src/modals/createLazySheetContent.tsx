/*
 * Wraps a loader in a component that shows a spinner until the code arrives. Later mounts find it
 * in the cache and render it at once.
 */
import { type ComponentType, useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import { translate } from '@/locale';
import { sendMessage } from '@/reporting';
import { Loader, showAlertNotification } from '@/ui';

export interface SheetContentProps {
  onClose: () => void;
}
type Content = ComponentType<SheetContentProps>;

/** Creates the content of a sheet, whose code loads on first use. If that fails, closes the sheet and shows a toast. */
export function createLazySheetContent(load: () => Promise<Content>) {
  // Wrapped in an object because React would call a bare function given to `useState` or its
  // setter. After a failure it stays undefined, so the next mount loads again.
  let cachedContent: { Content: Content } | undefined;

  return function LazyContent({ onClose }: SheetContentProps) {
    const [content, setContent] = useState(cachedContent);
    // Lets the effect, which runs once per mount, call the latest `onClose`.
    const handleError = useEffectEvent((error: unknown) => {
      sendMessage('lazyContent', error);
      showAlertNotification({ text: translate('alerts.connection_error.message') });
      onClose();
    });
    useEffect(() => {
      if (cachedContent) return;
      load().then(
        (LoadedContent) => setContent((cachedContent = { Content: LoadedContent })),
        (error: unknown) => handleError(error),
      );
    }, []);

    if (content) return <content.Content onClose={onClose} />;
    return (
      <View style={{ height: 200 }}>
        <Loader />
      </View>
    );
  };
}
