import { directiryPaths } from '@/core';

/** The sound of the last take: each replaces the one before. */
export const recordingPath = `${directiryPaths.cachesDirectory}/practice_mode_session.wav`;

/** The engine leaves a take's mistakes in a file beside its sound. */
export const getMistakesPath = (path: string) => path.replaceAll('.wav', '.txt');
