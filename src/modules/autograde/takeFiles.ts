import { directiryPaths } from '@/core';

/** Audio file of the last take. The next one overwrites it. */
export const recordingPath = `${directiryPaths.cachesDirectory}/practice_mode_session.wav`;

/** Returns the path of the file in which the engine lists the mistakes of a take. `path` is its audio file. */
export const getMistakesPath = (path: string) => path.replaceAll('.wav', '.txt');
