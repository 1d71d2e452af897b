import { Share } from '@/core';
import { translate } from '@/locale';

/** Offers the address of a score, a course or a songbook to other apps. Rejects when the user leaves the dialog. */
export const shareWebLink = (title: string | undefined, url: string) =>
  Share.open({ title, subject: title, message: `${translate('share.title')} ${title}\n${url}` });
