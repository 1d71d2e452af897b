/*
 * Gives icons a translated name for screen readers. `getIconLabel` looks up the icon's translation
 * key in a table that covers both the picture icons and the vector icons, and translates it on
 * each call.
 */
import { translate, type TranslationKey } from '@/locale';
import type { AssetIconName } from './AssetIcon';
import type { IconName } from './icons';

/**
 * Partial, because many icons have no entry. Both states of a toggle share a key, such as
 * `saveScore` and `scoreSaved`, so the label names the button but doesn't tell its state.
 */
const labels: Partial<Record<IconName | AssetIconName, TranslationKey>> = {
  addFavoriteIcon: 'score_details_sheet.favorite_button',
  bellNotificationIcon: 'screens_titles.activity_screen',
  closeRoundedIcon: 'actions.close',
  commentIcon: 'courses.comments',
  contactSupport: 'score_action_sheet.score_unavailable_contact',
  coursesShareIcon: 'score_action_sheet.share_button',
  dotsHorizontalIcon: 'actions.more',
  downloadFileIcon: 'score_details_sheet.download_button',
  favoriteIcon: 'score_details_sheet.favorite_button',
  iconAnswer: 'screen_comments.reply',
  iconTrashSecond: 'shared.delete',
  iosBackIcon: 'actions.back',
  likeIcon: 'screen_comments.likes',
  metronome: 'key_words.metronome',
  mixerIcon: 'screens_titles.mixer_screen',
  minusMd: 'base_reduce',
  moreHorizontal: 'actions.more',
  plusMd: 'base_enlarge',
  rateStar: 'score_details_sheet.rate_button',
  rateStarFilled: 'score_details_sheet.rate_button',
  removeFavoriteIcon: 'score_details_sheet.favorite_button',
  saveScore: 'score_details_sheet.save_button',
  scoreSaved: 'score_details_sheet.save_button',
  searchIcon: 'search.placeholder_library',
  sendIcon: 'send_button',
  settings: 'key_words.settings',
  shareIcon: 'score_action_sheet.share_button',
  zoomIn: 'base_enlarge',
  ic_bell: 'screens_titles.activity_screen',
  ic_favorite: 'score_details_sheet.favorite_button',
  ic_favorite_filled: 'score_details_sheet.favorite_button',
  ic_filter: 'ebook.filter_quick',
  ic_like: 'screen_comments.likes',
  ic_like_filled: 'screen_comments.likes',
  ic_menu_three_dots: 'actions.more',
  ic_search: 'search.placeholder_library',
  ic_share: 'score_action_sheet.share_button',
};

/** Returns the accessible name for a button that only shows this icon. If there is none, the screen has to set one. */
export function getIconLabel(icon?: IconName | AssetIconName) {
  // Stays undefined both when no icon is given and when the icon isn't in the table.
  const key = icon && labels[icon];
  // Skips the translation without a key, so callers get undefined and not a text for a missing
  // key.
  return key && translate(key);
}
