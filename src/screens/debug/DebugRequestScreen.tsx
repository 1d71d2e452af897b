import { useEffect } from 'react';
import { debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { useActions, useValues } from '@/store';
import { DetailRows } from './controls/DetailRows';

const removeQuotes = (value: string) => value.replaceAll('"', '');

/** Shows the fields of a logged request, except for undefined ones. */
export default function DebugRequestScreen() {
  const [rows] = useValues([debugStoreChunk.props.getRequest]);
  const { setRequest } = useActions(debugStoreChunk.actions);
  useEffect(() => () => void setRequest(null), [setRequest]);
  return <DetailRows rows={rows?.filter(({ value }) => value !== undefined)} formatForCopy={removeQuotes} />;
}
