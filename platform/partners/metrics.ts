import { createRecordedInterface } from '../deviceHooks';

/** Receives analytics events. They are only recorded, and `__device.calls` lists them. */
export const AppMetrica = createRecordedInterface('AppMetrica', {
  reportEvent: (_title: string, _record?: object) => {},
});
