import { type DebugEventEntry, debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { debugThunks } from '@/modules/debug/debugThunks';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useActions, useValues } from '@/store';
import { copyText } from '@/ui';
import { DebugList } from './controls/DebugList';
import { LogRow } from './controls/LogRow';

/** Lists the logged events, newest first. */
export default function DebugAnalyticsScreen() {
  const { navigate } = useAppNavigation();
  const [entries] = useValues([debugStoreChunk.props.getAnalytics]);
  const { setEvent, shareEvent } = useActions({ ...debugStoreChunk.actions, ...debugThunks });

  const renderRow = ({ item }: { item: DebugEventEntry }) => (
    <LogRow
      time={item.time}
      text={item.title}
      onPress={() => {
        setEvent(item);
        navigate(Screen.debugEvent);
      }}
      onCopy={() => copyText(JSON.stringify(item), 'Event copied')}
      onShare={() => void shareEvent(item)}
    />
  );
  return <DebugList items={entries} renderRow={renderRow} />;
}
