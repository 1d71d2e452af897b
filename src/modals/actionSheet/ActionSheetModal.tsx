/*
 * Mounts a bottom sheet while the status in the store is true and fills it with the component for
 * the current kind. The content measures itself and passes its height up to size the sheet.
 * Closing can start in the content, through `onClose`, or with a gesture, which `useClosed`
 * notices once the sheet has left the screen. Both end in the `close` thunk, and the cleared
 * status unmounts everything.
 */
import { useEffect, useState, type ComponentType } from 'react';
import { Dimensions, StyleSheet, View } from 'react-native';
import { changeMidiMp3Loading, getScoreInfoState } from '@/legacy/scoreInfo';
import {
  type ActionSheetType,
  ActionSheetTypes,
  changeActionSheetModalStatus,
  getActionSheetModalStatus,
  getActionSheetModalType,
} from '@/legacy/settings';
import { ActionSheetItems } from '@/modules/actionSheet/ActionSheetItems';
import { type Thunk, useActions, useValues } from '@/store';
import { BottomSheetComponent, BottomSheetScrollView, useAppSafeArea } from '@/ui';
import { RateContent } from './RateContent';
import { ScoreContent } from './ScoreContent';
import { useClosed } from './useClosed';

export interface SheetContentProps {
  onClose: () => void;
}

/** What each kind of sheet shows. A feature adds its own. */
const contents: Partial<Record<ActionSheetType, ComponentType<SheetContentProps>>> = {
  [ActionSheetTypes.ITEMS]: ActionSheetItems,
  [ActionSheetTypes.SCORE]: ScoreContent,
  [ActionSheetTypes.RATE]: RateContent,
};

/** These hold a list that scrolls by itself. */
const selfScrolling = new Set<ActionSheetType>([
  ActionSheetTypes.FILTERS,
  ActionSheetTypes.ARTIST,
  ActionSheetTypes.COMPOSITION,
  ActionSheetTypes.COURSES,
  ActionSheetTypes.COURSES_FEEDBACK,
]);

/**
 * Also resets the loading flag, which is stored apart from the status and wouldn't fall with it.
 */
const close = (): Thunk => (dispatch) => {
  dispatch(changeActionSheetModalStatus(false));
  dispatch(changeMidiMp3Loading(false));
};
const isLoading = (state: Parameters<typeof getScoreInfoState>[0]) => getScoreInfoState(state).isMidiMp3Loading;

/** The one sheet that any feature fills and opens through the store. */
export function ActionSheetModal() {
  const [isShown] = useValues([getActionSheetModalStatus]);
  return isShown ? <ActionSheet /> : null;
}

function ActionSheet() {
  const [isBusy] = useValues([isLoading]);
  const { onClose, finishLoading } = useActions({ onClose: close, finishLoading: () => changeMidiMp3Loading(false) });
  // Used until the first layout: a window 800 high gives 640.
  const [contentHeight, setContentHeight] = useState(() => 0.8 * Dimensions.get('window').height);
  useEffect(() => void finishLoading(), [finishLoading]);

  return (
    <BottomSheetComponent containerHeight={contentHeight} isLoading={isBusy}>
      <SheetContent onClose={onClose} onHeight={setContentHeight} />
    </BottomSheetComponent>
  );
}

function SheetContent({ onClose, onHeight }: SheetContentProps & { onHeight: (height: number) => void }) {
  const [type] = useValues([getActionSheetModalType]);
  const { bottom } = useAppSafeArea();
  // Undefined for a kind without an entry; the sheet then opens with nothing but its padding.
  const Content = contents[type];
  // Called here and not in `ActionSheet`, because the hook asks for the sheet around it, and
  // `ActionSheet` stands outside of that sheet. Without this call a swipe would hide the sheet but
  // leave the status true.
  useClosed(onClose);

  return (
    <BottomSheetScrollView
      scrollEnabled={!selfScrolling.has(type)}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ paddingBottom: Math.max(8, bottom) }}
    >
      <View onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)} style={styles.content}>
        {Content && <Content onClose={onClose} />}
      </View>
    </BottomSheetScrollView>
  );
}

const styles = StyleSheet.create({ content: { paddingBottom: 36 } });
