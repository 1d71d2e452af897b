import { useEffect } from 'react';
import { debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { useActions, useValues } from '@/store';
import { DetailRows } from './controls/DetailRows';

/** Shows the parameters of a logged event. */
export default function DebugEventScreen() {
  const [rows] = useValues([debugStoreChunk.props.getEvent]);
  const { setEvent } = useActions(debugStoreChunk.actions);
  useEffect(() => () => void setEvent(null), [setEvent]);
  return <DetailRows rows={rows} />;
}
