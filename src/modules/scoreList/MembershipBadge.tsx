import { AppText } from '@/ui';
import { Label } from './Label';

interface Props {
  isMember?: boolean;
  blocked?: boolean;
  /** "A" renders a chip, "B" a plain text that follows the member's name. */
  experiment?: 'A' | 'B';
}

export function MembershipBadge({ isMember, blocked, experiment = 'A' }: Props) {
  if (!isMember) return null;
  if (experiment === 'A') return <Label text="Pro" theme={blocked ? 'blocked' : 'membership'} size="small" />;
  return <AppText font="f11w450vf" brandColor="statusSuccess" rawText={'\u00a0\u00a0PRO'} />;
}
