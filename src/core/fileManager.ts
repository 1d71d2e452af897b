import { GeneralModule, GET_FILE_PATH_FROM_FILE_MANAGER, setFileManagerResponseHandler } from '@platform';

type Answer = (filePath: string | null) => void;
let waiting: Answer[] = [];

/** The path of a file that the user picks, null when none was picked. Callers who ask meanwhile get the same answer. */
export function openFileManager(directory: string) {
  return new Promise<string | null>((resolve) => {
    waiting.push(resolve);
    if (waiting.length === 1) void GeneralModule.openFileManager(directory);
  });
}

/** Takes the answer of the device's file manager. */
export function handleResponse(kind: string, { filePath }: { filePath: string | null }) {
  if (kind !== GET_FILE_PATH_FROM_FILE_MANAGER) return;
  const answers = waiting;
  waiting = [];
  answers.forEach((answer) => answer(filePath));
}

setFileManagerResponseHandler(handleResponse);
