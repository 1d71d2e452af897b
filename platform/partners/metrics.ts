import { recordedInterface } from '../deviceHooks';

/** Product events. The record of calls shows them in order. */
export const AppMetrica = recordedInterface('AppMetrica', {
  reportEvent: (_title: string, _record?: object) => {},
});
