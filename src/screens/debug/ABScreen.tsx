import { StyleSheet, View } from 'react-native';
import { abStoreChunk, type Experiment, systemStoreChunk } from '@/core';
import { getExperiments } from '@/modules/ab/abThunks';
import { useActions, useValues } from '@/store';
import { AppText, colors, CommonTouchable } from '@/ui';
import { DebugList } from './controls/DebugList';
import { VariationsModal } from './VariationsModal';

interface ItemProps {
  item: Experiment;
  index: number;
  onPress: (index: number) => void;
}

const ExperimentsListItem = ({ item, index, onPress }: ItemProps) => (
  <CommonTouchable onPress={() => onPress(index)} style={[styles.item, index === 0 && styles.firstItem]}>
    <AppText font="f16w400vf" textAlign="center" rawText={item.name} />
    <AppText font="f15w400vf" rawText="Id: ">
      <AppText font="f15w500vf" rawText={item.id} />
    </AppText>
    <AppText font="f15w400vf" rawText="Variation: ">
      <AppText font="f15w500vf" rawText={item.variation} />
    </AppText>
  </CommonTouchable>
);

/** Lists the device's A/B experiments. Engineers can tap one to change its variation. */
export default function ABScreen() {
  const [experiments] = useValues([abStoreChunk.props.getExperiments]);
  const { setExperimentIndex, setPlainModalComponent, setIsPlainModalVisible, loadExperiments } = useActions({
    ...systemStoreChunk.actions,
    setExperimentIndex: abStoreChunk.actions.setExperimentIndex,
    loadExperiments: getExperiments,
  });

  function onOpenModal(index: number) {
    setExperimentIndex(index);
    setPlainModalComponent(VariationsModal);
    setIsPlainModalVisible(true);
  }

  return (
    <View style={styles.page}>
      <CommonTouchable onPress={() => void loadExperiments(2)} style={styles.reset}>
        <AppText font="f16w400vf" oldColor="red700" rawText="Reset experiments" />
      </CommonTouchable>
      <DebugList
        items={experiments}
        renderRow={({ item, index }) => <ExperimentsListItem item={item} index={index} onPress={onOpenModal} />}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  reset: { height: 60, alignItems: 'center', justifyContent: 'center' },
  item: {
    alignItems: 'center',
    gap: 2,
    paddingVertical: 12,
    paddingHorizontal: 16,
    borderBottomWidth: 1,
    borderColor: colors.gray200,
  },
  firstItem: { borderTopWidth: 1 },
});
