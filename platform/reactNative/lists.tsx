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

/** Which way the list around this one scrolls. */
const Direction = createContext<'across' | 'down' | undefined>(undefined);

/** A list inside a list of the same direction scrolls with it; all others scroll as a `ScrollView` does. */
function ListScrollView({ onRefresh, refreshing, progressViewOffset, ...props }: ListScrollProps) {
  const direction = props.horizontal ? 'across' : 'down';
  if (useContext(Direction) === direction) return <View {...(props as object)} />;

  const refreshControl =
    props.refreshControl ??
    (onRefresh ? <RefreshControl {...{ onRefresh, progressViewOffset }} refreshing={!!refreshing} /> : undefined);
  return (
    <Direction value={direction}>
      <ScrollView {...props} refreshControl={refreshControl} />
    </Direction>
  );
}

const renderScrollComponent = (props: ListScrollProps) => <ListScrollView {...props} />;

/** The lists draw a scroll view of their own; this gives them ours. */
function withOurScrollView(List: unknown) {
  const WebList = List as ComponentType<object>;
  // Not an arrow: the gesture library asks with `instanceof` whether a view is a list.
  return function List(props: object) {
    return <WebList {...{ renderScrollComponent, ...props }} />;
  };
}

export const FlatList = withOurScrollView(WebFlatList);
export const SectionList = withOurScrollView(WebSectionList);
export const VirtualizedList = withOurScrollView(WebVirtualizedList);
