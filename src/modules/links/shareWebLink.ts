import { Share } from '@/core';
import { translate } from '@/locale';

/** Opens the share dialog for the URL of a score, a course or a songbook. Rejects if the user closes the dialog. */
export const shareWebLink = (title: string | undefined, url: string) =>
  Share.open({ title, subject: title, message: `${translate('share.title')} ${title}\n${url}` });
