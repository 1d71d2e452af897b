import { useEffect } from 'react';
import { systemStoreChunk } from '@/core';
import { useActions, useValues } from '@/store';
import { PlainModal as PlainModalView } from '@/ui';

const { getIsPlainModalVisible, getPlainModalComponent } = systemStoreChunk.props;

/** Shows a component from the store. To open it, set `plainModalComponent` first and then `isPlainModalVisible`. */
export function PlainModal() {
  const [isVisible, Component] = useValues([getIsPlainModalVisible, getPlainModalComponent]);
  const { setIsPlainModalVisible, setPlainModalComponent } = useActions(systemStoreChunk.actions);

  useEffect(() => {
    if (!isVisible) setPlainModalComponent(null);
  }, [isVisible, setPlainModalComponent]);

  return <PlainModalView isVisible={isVisible} Component={Component} onClose={() => setIsPlainModalVisible(false)} />;
}
