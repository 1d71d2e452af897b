import type { NoSoundError } from '@platform';
import { okay, presentAlert } from '@/ui';

const alerts = { output: 'alerts.no_sound_output', files: 'alerts.connection_error' } as const;

/** Explains why a score can't be heard, and what the user can do about it. */
export const showMissingSoundAlert = ({ missing }: Pick<NoSoundError, 'missing'>) =>
  void presentAlert({ title: `${alerts[missing]}.title`, message: `${alerts[missing]}.message`, buttons: [okay] });
