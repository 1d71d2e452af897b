import '../wiring';
import { shareWithTests, startApp } from '@platform';
import { reportEvent } from '@/reporting';
import { store } from '@/store';
import { appEventsEmitter } from '@/system';
import { Readers } from './Readers';

// A page without screens, to measure what an action and an event cost.
startApp(Readers);
shareWithTests({ events: appEventsEmitter, reportEvent, store });
