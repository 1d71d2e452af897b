import { type DebugRequestEntry, debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { debugThunks } from '@/modules/debug/debugThunks';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useActions, useValues } from '@/store';
import { AppText, type ColorName, copyText } from '@/ui';
import { DebugList } from './controls/DebugList';
import { LogRow } from './controls/LogRow';

const statusColors: Record<string, ColorName> = { 2: 'green500', 4: 'red700', 5: 'red700' };

const getColorByStatus = (status = 0) => statusColors[String(status).charAt(0)] ?? 'yellow';

/** Lists the logged requests, newest first. */
export default function DebugApiScreen() {
  const { navigate } = useAppNavigation();
  const [entries] = useValues([debugStoreChunk.props.getApi]);
  const { setRequest, shareRequest } = useActions({ ...debugStoreChunk.actions, ...debugThunks });

  const renderRow = ({ item }: { item: DebugRequestEntry }) => (
    <LogRow
      time={item.time}
      status={<AppText font="f12w500vf" oldColor={getColorByStatus(item.status)} rawText={item.status} />}
      text={item.url}
      onPress={() => {
        setRequest(item);
        navigate(Screen.debugRequest);
      }}
      onCopy={() => copyText(JSON.stringify(item), 'Request copied')}
      onShare={() => void shareRequest(item)}
    />
  );
  return <DebugList items={entries} renderRow={renderRow} />;
}
