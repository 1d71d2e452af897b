import '../wiring';
import { shareWithTests, startApp } from '@platform';
import { reportEvent } from '@/reporting';
import { store } from '@/store';
import { appEventsEmitter } from '@/system';
import { StoreReaders } from './StoreReaders';

// A page without screens, to measure how long an action and an event take.
startApp(StoreReaders);
shareWithTests({ events: appEventsEmitter, reportEvent, store });
