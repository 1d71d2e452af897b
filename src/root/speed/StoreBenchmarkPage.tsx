/*
 * Fills a page with components that each read two values from the store, so that tests can measure
 * what an action costs. An optional callback tells the caller about each render.
 */
import { Text } from 'react-native';
import { navigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { store, StoreProvider, useValues } from '@/store';
import { InitStoreChunksContainer } from '../startUp/InitStoreChunksContainer';

export const readerCount = 1000;

function Reader({ onRender }: { onRender?: () => void }) {
  // Called while rendering and not in an effect, so that it also counts renders that leave the
  // text unchanged.
  onRender?.();
  const [name] = useValues([navigationStoreChunk.props.getCurrentScreenName, searchStoreChunk.props.getSearchTerm]);
  return <Text>{name}</Text>;
}

/** Renders `readerCount` components that read the app's state. That's more than any screen has. */
export const StoreBenchmarkPage = ({ onRender }: { onRender?: () => void }) => (
  <StoreProvider store={store}>
    <InitStoreChunksContainer>
      {Array.from({ length: readerCount }, (_, index) => (
        <Reader key={index} onRender={onRender} />
      ))}
    </InitStoreChunksContainer>
  </StoreProvider>
);
