import { GeneralModule, GET_FILE_PATH_FROM_FILE_MANAGER, setFileChosenHandler } from '@platform';

type PathCallback = (filePath: string | null) => void;
let pendingCallbacks: PathCallback[] = [];

/** Resolves to the path of the picked file, or to null. Calls while the file manager is open get the same result. */
export function openFileManager(directory: string) {
  return new Promise<string | null>((resolve) => {
    pendingCallbacks.push(resolve);
    if (pendingCallbacks.length === 1) void GeneralModule.openFileManager(directory);
  });
}

/** Passes the picked file to all callers of `openFileManager`. */
export function handleResponse(kind: string, { filePath }: { filePath: string | null }) {
  if (kind !== GET_FILE_PATH_FROM_FILE_MANAGER) return;
  const callbacks = pendingCallbacks;
  pendingCallbacks = [];
  callbacks.forEach((callback) => callback(filePath));
}

setFileChosenHandler(handleResponse);
