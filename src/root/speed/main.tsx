import '../wiring';
import { shareWithTests, startApp } from '@platform';
import { store } from '@/store';
import { appEventsEmitter } from '@/system';
import { Readers } from './Readers';

// A page without screens, to measure what an action costs.
startApp(Readers);
shareWithTests({ events: appEventsEmitter, store });
