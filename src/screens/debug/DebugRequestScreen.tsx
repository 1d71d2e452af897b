import { useEffect, useMemo } from 'react';
import { debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { useActions, useValues } from '@/store';
import { DetailRows } from './controls/DetailRows';

const withoutQuotes = (value: string) => value.replaceAll('"', '');

/** Shows the fields of a logged request, except for undefined ones. */
export default function DebugRequestScreen() {
  const [rows] = useValues([debugStoreChunk.props.getRequest]);
  const { setRequest } = useActions(debugStoreChunk.actions);
  useEffect(() => () => void setRequest(null), [setRequest]);

  const filled = useMemo(() => rows?.filter(({ value }) => value !== undefined) ?? null, [rows]);
  return <DetailRows rows={filled} toCopied={withoutQuotes} />;
}
