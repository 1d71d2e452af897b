import type { ReactNode } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import Animated, { useAnimatedRef, useSharedValue } from 'react-native-reanimated';
import Sortable from 'react-native-sortables';
import { SliderInput } from '@platform';
import { translate } from '@/locale';
import type { VLScore } from '@/records/VLScore';
import { AppText, colors, globalStyles, images, TouchableElement } from '@/ui';
import { scoreSetStyles } from '../scoreSetStyles';

/** A drag starts after `delay` ms. A finger that moves by `failOffset` px before that scrolls the list instead. */
const touchDragOptions = { delay: 250, failOffset: 5 };
/** With a mouse, a row can be dragged by its handle without delay, however fast the mouse moves. */
const mouseDragOptions = { delay: 0, failOffset: Infinity };
/** Number of places by which a key moves a row. In a slider, the arrows up and down would do the opposite. */
const keySteps: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 };
/** Maximum number of places that a row can move at once. With a larger range, TalkBack would skip places. */
const maxPlaces = 19;

interface RowProps {
  score: VLScore;
  index: number;
  rowCount: number;
  onMove: (newIndex: number) => void;
  onRemove: () => void;
  /** Reports whether a mouse is at the handle. */
  onHandleHover: (isAtHandle: boolean) => void;
}

function ScoreRow({ score, index, rowCount, onMove, onRemove, onHandleHover }: RowProps) {
  const place = index + 1;
  function onKeyDown(event: { key: string; preventDefault: () => void }) {
    const step = keySteps[event.key];
    if (!step) return;
    event.preventDefault();
    if (index + step >= 0 && index + step < rowCount) onMove(index + step);
  }
  return (
    <View testID="set-score" style={styles.row}>
      <View
        onPointerEnter={({ nativeEvent }) => onHandleHover(nativeEvent.pointerType === 'mouse')}
        onPointerLeave={() => onHandleHover(false)}
        onKeyDown={onKeyDown}
      >
        <Image source={images.iconPositionArrow} style={styles.icon} />
        {/* The handle is a slider, so that keys and screen readers can move the row, too. */}
        <SliderInput
          aria-label={score.title}
          aria-valuetext={String(place)}
          value={place}
          minimumValue={Math.max(place - maxPlaces, 1)}
          maximumValue={Math.min(place + maxPlaces, rowCount)}
          step={1}
          onValueChange={(newPlace) => onMove(newPlace - 1)}
        />
      </View>
      <AppText rawText={score.title} numberOfLines={1} style={[scoreSetStyles.text, globalStyles.flex1]} />
      <TouchableElement
        aria-label={`${translate('sets.delete_button')} ${score.title}`}
        hitSlop={10}
        onPress={onRemove}
      >
        <Image source={images.iconTrashSecond} style={styles.icon} />
      </TouchableElement>
    </View>
  );
}

interface Props {
  scores: VLScore[];
  setScores: (scores: VLScore[]) => void;
  openRemoveModal: (score: VLScore) => void;
  ListHeaderComponent: ReactNode;
  ListFooterComponent: ReactNode;
}

/** List of a set's scores that the user can reorder by dragging. It scrolls when a row is dragged to its edge. */
export function UserDnD({ scores, setScores, openRemoveModal, ListHeaderComponent, ListFooterComponent }: Props) {
  const scrollViewRef = useAnimatedRef<Animated.ScrollView>();
  const activationDelay = useSharedValue(touchDragOptions.delay);
  const failOffset = useSharedValue(touchDragOptions.failOffset);
  function setDragOptions({ delay, failOffset: offset }: typeof touchDragOptions) {
    activationDelay.set(delay);
    failOffset.set(offset);
  }
  return (
    <GestureHandlerRootView>
      <Animated.ScrollView
        ref={scrollViewRef}
        contentContainerStyle={scoreSetStyles.column}
        keyboardDismissMode="interactive"
        keyboardShouldPersistTaps="handled"
      >
        {ListHeaderComponent}
        <Sortable.Grid
          data={scores}
          keyExtractor={({ id }) => String(id)}
          renderItem={({ item, index }) => (
            <ScoreRow
              score={item}
              index={index}
              rowCount={scores.length}
              onMove={(newIndex) => setScores(scores.toSpliced(index, 1).toSpliced(newIndex, 0, item))}
              onRemove={() => openRemoveModal(item)}
              onHandleHover={(isAtHandle) => setDragOptions(isAtHandle ? mouseDragOptions : touchDragOptions)}
            />
          )}
          onDragEnd={({ data }) => setScores(data)}
          scrollableRef={scrollViewRef}
          dragActivationDelay={activationDelay}
          dragActivationFailOffset={failOffset}
          enableActiveItemSnap={false}
          overDrag="vertical"
          activeItemScale={1}
          activeItemOpacity={0.6}
          inactiveItemOpacity={1}
        />
        {ListFooterComponent}
      </Animated.ScrollView>
    </GestureHandlerRootView>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, height: 44, backgroundColor: colors.white },
  icon: { width: 24, height: 24 },
});
