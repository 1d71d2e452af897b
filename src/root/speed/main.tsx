import '../wiring';
import { shareWithTests, startApp } from '@platform';
import { reportEvent } from '@/reporting';
import { store } from '@/store';
import { appEventsEmitter } from '@/system';
import { StoreBenchmarkPage } from './StoreBenchmarkPage';

// A page without screens, to measure how long an action and an event take.
startApp(StoreBenchmarkPage);
shareWithTests({ events: appEventsEmitter, reportEvent, store });
