/** Stores the preview images of saved scores, so that lists can show them offline. */

import { directiryPaths, downloadFile2, exists, unlink } from '@/core';
import type { ScoreRecord } from '../scoreRecord';

export const getSavedPreviewPath = (id: number) => `${directiryPaths.libraryDirectory}/previews/${id}.png`;

/** Never rejects, because a score can also be saved without its preview. */
export async function savePreview({ id, previewImageUrl }: ScoreRecord) {
  if (previewImageUrl) await downloadFile2({ fromUrl: previewImageUrl, toFile: getSavedPreviewPath(id) });
}

export async function removeSavedPreview(id: number) {
  if (await exists(getSavedPreviewPath(id))) await unlink(getSavedPreviewPath(id));
}
