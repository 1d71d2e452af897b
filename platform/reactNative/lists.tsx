import { type ComponentType, createContext, type Ref, useContext } from 'react';
import type { ScrollViewProps, ScrollView as NativeScrollView } from 'react-native';
import {
  FlatList as WebFlatList,
  SectionList as WebSectionList,
  View,
  VirtualizedList as WebVirtualizedList,
} from 'react-native-web';
import { RefreshControl } from './refreshControl';
import { ScrollView } from './scrollView';

interface ListScrollProps extends ScrollViewProps {
  ref?: Ref<NativeScrollView>;
  onRefresh?: (() => void) | null;
  refreshing?: boolean | null;
  progressViewOffset?: number;
}

/** The scroll direction of the surrounding list, if any. */
const DirectionContext = createContext<'across' | 'down' | undefined>(undefined);

/** The scroll view of a list. Inside a list with the same direction, it's a plain view that scrolls with that list. */
function ListScrollView({ onRefresh, refreshing, progressViewOffset, ...props }: ListScrollProps) {
  const direction = props.horizontal ? 'across' : 'down';
  if (useContext(DirectionContext) === direction) return <View {...(props as object)} />;

  const refreshControl =
    props.refreshControl ??
    (onRefresh ? <RefreshControl {...{ onRefresh, progressViewOffset }} refreshing={!!refreshing} /> : undefined);
  return (
    <DirectionContext value={direction}>
      <ScrollView {...props} refreshControl={refreshControl} />
    </DirectionContext>
  );
}

const renderScrollComponent = (props: ListScrollProps) => <ListScrollView {...props} />;

/** Makes a list component of react-native-web use our `ScrollView` instead of its own. */
function withOurScrollView(List: unknown) {
  const WebList = List as ComponentType<object>;
  // Not an arrow function, because the gesture library uses `instanceof` with `FlatList`.
  return function List(props: object) {
    return <WebList {...{ renderScrollComponent, ...props }} />;
  };
}

export const FlatList = withOurScrollView(WebFlatList);
export const SectionList = withOurScrollView(WebSectionList);
export const VirtualizedList = withOurScrollView(WebVirtualizedList);
