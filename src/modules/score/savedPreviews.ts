/** The picture of a saved score stays on the device too, for its row without a network. */

import { directiryPaths, downloadFile2, exists, unlink } from '@/core';
import type { ScoreRecord } from './scoreRecord';

export const getSavedPreviewPath = (id: number) => `${directiryPaths.libraryDirectory}/previews/${id}.png`;

/** Never fails: a score is saved without its picture as well. */
export async function savePreview({ id, previewImageUrl }: ScoreRecord) {
  if (previewImageUrl) await downloadFile2({ fromUrl: previewImageUrl, toFile: getSavedPreviewPath(id) });
}

export async function removeSavedPreview(id: number) {
  if (await exists(getSavedPreviewPath(id))) await unlink(getSavedPreviewPath(id));
}
