import { useEffect } from 'react';
import { asyncStorage, fileSystem, buildTimeConfig } from '@/core';
import { firstScreenPromise } from '../FirstScreenWatcher';

const fileName = 'SourceHanSerif-VF.otf.ttc';
const folder = `${fileSystem.paths.documentDirectory}/fonts`;
const listPath = `${folder}/fontslist.json`;
const doneKey = '@isKoreanFontDownloaded5';

/** Downloads the font for Chinese, Japanese and Korean texts in scores, which is too big to be part of the app. */
async function downloadFont() {
  await fileSystem.readDirectory(folder).catch(() => fileSystem.createDirectory(folder));
  const isListed = await fileSystem.exists(listPath);
  // If a browser needs room, it can delete all files, but keep the stored values.
  if (isListed && (await asyncStorage.getItem(doneKey))) return;
  if (isListed) await fileSystem.delete(listPath);

  let fileSize = 0;
  const { statusCode } = await fileSystem.downloadFile({
    fromUrl: `${buildTimeConfig.fontHost}/fonts/v1/${fileName}`,
    toFile: `${folder}/${fileName}`,
    begin: ({ contentLength }) => (fileSize = contentLength),
  });
  if (statusCode !== 200) return;

  const font = { file: fileName, family: 'Source Han Serif', bold: false, italic: false, size: fileSize };
  await fileSystem.writeFile(listPath, JSON.stringify([font]), 'utf8');
  await asyncStorage.setItem(doneKey, 'true');
  const { rzn } = await import('@/modules/score/rzn');
  await rzn.sdk.tryLoadingAdditionalFonts();
}

/** Downloads the font once per installation, after the first screen. If that fails, the next start tries again. */
export function LoadKoreanFontContainer() {
  useEffect(() => void firstScreenPromise.then(downloadFont).catch(() => {}), []);
  return null;
}
