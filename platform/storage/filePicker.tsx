import { createRecordedMethod, createRecordedInterface } from '../deviceHooks';
import { Dialog, openDialog } from '../dialogs/dialog';
import { toHex } from '../ids';
import { getDeviceText } from '../texts';
import { devicePaths } from './devicePaths';
import { fileSystem } from './fileSystem';

/** Asks the user to press a button, unless they have just done so. Browsers only open a file dialog after a press. */
function waitForPress(): Promise<boolean> {
  if (navigator.userActivation?.isActive ?? true) return Promise.resolve(true);
  return openDialog<boolean>((close) => (
    <Dialog kind="files" label={getDeviceText('device.choose_file')} onBack={() => close(false)}>
      <h2>{getDeviceText('device.choose_file')}</h2>
      <div className="device-buttons">
        <button type="button" data-style="cancel" data-testid="device-files-cancel" onClick={() => close(false)}>
          {getDeviceText('device.cancel')}
        </button>
        <button type="button" data-testid="device-files-browse" onClick={() => close(true)}>
          {getDeviceText('device.browse')}
        </button>
      </div>
    </Dialog>
  ));
}

/** Time in ms after which the browser's file dialog is open, and the page gets no more taps and keys. */
const dialogOpeningTime = 1000;

const chooseFile = () =>
  new Promise<File | undefined>((resolve) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.hidden = true;
    // Otherwise, the focus would later return to this input instead of the button that the user has pressed.
    input.tabIndex = -1;
    function finish() {
      input.remove();
      resolve(input.files?.[0]);
    }
    input.addEventListener('change', finish);
    input.addEventListener('cancel', finish);
    // Safari may forget an input that isn't part of the page before the user has chosen a file.
    document.body.append(input);
    input.click();
    if ('popover' in input) return;
    // Browsers older than popovers may not report a cancel. There, the next tap or key shows that the dialog is closed.
    const listen = (type: string) => window.addEventListener(type, finish, { once: true, capture: true });
    setTimeout(() => ['pointerdown', 'keydown'].forEach(listen), dialogOpeningTime);
  });

/**
 * Copies a file to a path that contains a hash of its content. The app derives the id of a score from the path, so
 * different files need different paths.
 */
async function savePickedFile(file: File) {
  const hash = toHex(await crypto.subtle.digest('SHA-1', await file.arrayBuffer()));
  const path = `${devicePaths.cachesDirectory}/picked/${hash}/${file.name}`;
  await fileSystem.writeFile(path, file);
  return path;
}

async function pickFile(): Promise<string | null> {
  const file = (await waitForPress()) ? await chooseFile() : undefined;
  return file ? savePickedFile(file) : null;
}

export const GET_FILE_PATH_FROM_FILE_MANAGER = 'GET_FILE_PATH_FROM_FILE_MANAGER';

type ResponseHandler = (kind: string, reply: { filePath: string | null }) => void;

let handleResponse: ResponseHandler = () => {};
/** Sets the function that is called when the user has chosen a file, or has canceled. */
export const setFileChosenHandler = (handler: ResponseHandler) => void (handleResponse = handler);

const respond = (filePath: string | null) => handleResponse(GET_FILE_PATH_FROM_FILE_MANAGER, { filePath });

/** Lets the user choose a file. The app waits for a response, so it gets null if the user cancels or choosing fails. */
export const openFileManager = createRecordedMethod(
  'GeneralModule.openFileManager',
  async (_directory?: string) => respond(await pickFile().catch(() => null)),
  (_error, _directory?: string) => respond(null),
);

export const DocumentPicker = createRecordedInterface('DocumentPicker', {
  async pick() {
    const path = await pickFile();
    return path && { uri: `file://${path}` };
  },
});
