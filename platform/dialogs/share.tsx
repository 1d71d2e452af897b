/*
 * Shares text, links and files through a dialog in the page. The options are first turned into one
 * text and a list of files, and only then does the dialog open, so a file that can't be read makes
 * `open` reject before anything is shown. The dialog ends with a boolean, which decides whether
 * `open` resolves or rejects.
 */
import { Clipboard } from '../device/clipboard';
import { createRecordedInterface } from '../deviceHooks';
import { fileSystem } from '../storage/fileSystem';
import { canDownload, saveAsDownloads } from '../storage/saveAsDownloads';
import { getDeviceText } from '../texts';
import { Dialog, openDialog } from './dialog';

interface ShareOptions {
  title?: string;
  subject?: string;
  message?: string;
  /** The path of a file, a "file://" or "data:" URL, or a link. */
  url?: string;
  urls?: string[];
  type?: string;
  filename?: string;
  saveToFiles?: boolean;
  /** Whether `open` rejects if the user cancels. True by default. */
  failOnCancel?: boolean;
  showAppsToView?: boolean;
}

interface Content {
  title?: string;
  text: string;
  files: File[];
}

/**
 * A leading slash counts as a file path, so "/tmp/a.pdf" is opened as a file, while an address
 * with another scheme is treated as a link.
 */
const isFileUrl = (url: string) => /^(file:|data:|\/)/.test(url);

async function openSharedFile(url: string, { filename, title = 'file', type }: ShareOptions) {
  if (!url.startsWith('data:')) {
    const file = await fileSystem.open(url);
    // Chrome doesn't share files without a type.
    return new File([file], file.name, { type });
  }
  // `fetch` decodes the data URL. The type comes from the URL itself here, so the `type` option
  // has no effect.
  const blob = await (await fetch(url)).blob();
  return new File([blob], filename ?? title, { type: blob.type });
}

async function readContent(options: ShareOptions): Promise<Content> {
  // `url` only counts if `urls` is undefined. An empty `urls` array still takes precedence over
  // it.
  const { title, subject, message, url, urls = url ? [url] : [] } = options;
  // Links can't be attached as files, so they go below the message, one per line.
  const links = urls.filter((address) => !isFileUrl(address));
  return {
    title: title ?? subject,
    text: [message, ...links].filter(Boolean).join('\n'),
    files: await Promise.all(urls.filter(isFileUrl).map((address) => openSharedFile(address, options))),
  };
}

interface ShareDialogProps {
  content: Content;
  onEnd: (isShared: boolean) => void;
}

function ShareDialog({ content: { title = getDeviceText('device.share'), text, files }, onEnd }: ShareDialogProps) {
  // Next to a file, Safari would share the title as a file of its own.
  const shareData = { text: text || undefined, ...(files.length ? { files } : { title }) };
  // Also decides the label of the browser's share button: with files that can't be downloaded,
  // that button takes over the role of saving.
  const canSaveDirectly = files.length > 0 && canDownload();

  return (
    <Dialog kind="share" label={title} shape="sheet" onBack={() => onEnd(false)}>
      <h2>{title}</h2>
      {text && <p>{text}</p>}
      {files.map(({ name }) => (
        <p key={name}>{name}</p>
      ))}
      <div className="device-rows">
        {text && (
          <button
            type="button"
            data-testid="device-share-copy"
            onClick={() => {
              // Copies the message and the links, but not the files.
              Clipboard.setString(text);
              onEnd(true);
            }}
          >
            {getDeviceText('device.copy')}
          </button>
        )}
        {canSaveDirectly && (
          <button
            type="button"
            data-testid="device-share-save"
            onClick={() => {
              // The dialog ends without waiting for the downloads, so `open` may resolve before
              // they finish.
              void saveAsDownloads(files);
              onEnd(true);
            }}
          >
            {getDeviceText('device.save')}
          </button>
        )}
        {navigator.canShare?.(shareData) && (
          <button
            type="button"
            data-testid="device-share-more"
            // If the user cancels the browser's share dialog, this one stays open.
            onClick={() =>
              void navigator.share(shareData).then(
                () => onEnd(true),
                () => {},
              )
            }
          >
            {getDeviceText(files.length && !canSaveDirectly ? 'device.save' : 'device.more')}
          </button>
        )}
        <button type="button" data-style="cancel" data-testid="device-share-cancel" onClick={() => onEnd(false)}>
          {getDeviceText('device.cancel')}
        </button>
      </div>
    </Dialog>
  );
}

export const Share = createRecordedInterface('Share', {
  /** Resolves when the user has copied, saved or shared the content, or has canceled and `failOnCancel` is false. */
  async open(options: ShareOptions) {
    // The files must be ready before the dialog opens. Browsers only allow `navigator.share`
    // shortly after a user action, so reading them after the click could take too long.
    const content = await readContent(options);
    const isShared = await openDialog<boolean>((close) => <ShareDialog content={content} onEnd={close} />);
    if (!isShared && options.failOnCancel !== false) throw new Error('User did not share');
    return { success: isShared };
  },
});
