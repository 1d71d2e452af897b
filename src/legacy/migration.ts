/*
 * Keeps one flag for the whole device, `scoresFromQtAreMigrated`, which starts as `false`.
 */
import { ActionTypes } from './actionTypes';
import { createLegacyReducer } from './legacyReducer';

export const MigrationReducer = createLegacyReducer(
  'device',
  { scoresFromQtAreMigrated: false },
  { [ActionTypes.CHANGE_MIGRATION_STATUS]: ['scoresFromQtAreMigrated'] },
);
