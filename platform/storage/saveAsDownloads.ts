import { isIosBrowser } from '../device/isIosBrowser';

/** Returns false in an app on an iPhone's or iPad's home screen, where a download covers the app until a restart. */
export const canDownload = () => !(isIosBrowser() && (navigator as { standalone?: boolean }).standalone);

/** Pause in ms between two downloads. Without it, Safari only saves one of the files. */
const downloadPause = 500;

export async function saveAsDownloads(files: File[]) {
  for (const file of files) {
    if (file !== files[0]) await new Promise((resolve) => setTimeout(resolve, downloadPause));
    const link = document.createElement('a');
    link.href = URL.createObjectURL(file);
    link.download = file.name;
    link.click();
    // Wait before revoking the URL, because the browser may read it some time after the click.
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
  }
}
