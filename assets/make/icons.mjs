// The app's icons by file name. Each has one color and no background, so that the app can tint it.

import { getIconPaths } from './iconPaths.mjs';
import { brandColors, colors, ink } from './tokens.mjs';

const line = (name, options) => ({ name, ...options });
const solid = (name, options) => ({ name, filled: true, ...options });
const bold = { weight: 2.75 };
/** Option for icons that are also displayed in a large size. */
const large = { size: 40 };

export const icons = {
  'close.png': line('x', { color: colors.text400 }),
  'close_design.png': line('x'),
  'icon_close.png': line('x'),
  'icon-close.png': line('x', bold),
  'close_rounded.png': line('circle-x'),
  'ios_check.png': line('check'),
  'ios_back_icon.png': line('arrow-left'),
  'ios_arrow_right.png': line('arrow-right'),
  'ios_forward_icon.png': line('chevron-right'),
  'arrow_forward_xs.png': line('chevron-right', bold),
  'chevron_left.png': line('chevron-left'),
  'chevron_down.png': line('chevron-down'),
  'chevron_down@3x.png': line('chevron-down'),
  'expand_spoiler.png': line('chevrons-up-down'),
  'plus_md.png': line('plus'),
  'plus_xs.png': line('plus', bold),
  'plus_add.png': line('circle-plus'),
  'minus_md.png': line('minus'),
  'more-horizontal.png': solid('ellipsis'),
  'search.png': line('search'),
  'search_md.png': line('search'),
  'search_xs.png': line('search', bold),
  'share_ios.png': line('share'),
  'share_ios_design.png': line('share'),
  'copy_design.png': line('copy'),
  'bug_design.png': line('bug'),
  'download.png': line('download'),
  'download_file.png': line('file-down'),
  'icon_edit.png': line('pencil'),
  'icon-trash.png': line('trash-2'),
  'icon_delete.png': line('trash-2'),
  'icon_info.png': line('info'),
  'settings.png': line('settings'),
  'score_settings.png': line('settings-2'),
  'logout.png': line('log-out'),
  'position_arrows.png': line('chevrons-up-down'),
  'crop.png': line('crop'),

  'check_box_checked.png': solid('tickedBox', { area: true, color: colors.blue600 }),
  'check_box_unchecked.png': line('square', { color: colors.contentTertiary }),
  'checkbox.png': line('check', bold),
  'checkbox@3x.png': line('check', bold),
  'radiobutton.png': solid('ringedDot', { area: true, color: colors.blue600 }),
  'radio_button.jpg': solid('tickedCircle', { area: true, color: colors.active, ...large }),
  'radio_button_splash.png': solid('fullDisc', { area: true, color: colors.active, size: 48 }),
  'success.png': solid('tickedCircle', { area: true, color: colors.active }),

  'visibility_on.png': line('eye'),
  'visiblility_on.png': line('eye'),
  'visibility_off.png': line('eye-off'),
  'eye_no_result.png': line('eye-off', large),
  'eye.png': line('eye'),
  'envelope.png': line('mail'),

  'heart.png': line('heart'),
  'heart_filled.png': solid('heart'),
  'favorite_lg.png': line('heart', large),
  'favorites_md.png': line('heart'),
  'removeFavourite.png': line('heart-off'),
  'heart_score.png': line('file-heart'),
  'heart_course.png': line('book-heart'),
  'ic_favorite_books.png': line('book-heart'),
  'star_outline.png': line('star'),
  'star_filled.png': solid('star'),
  'rate_star.png': line('star'),
  'rate_star_filled.png': solid('star'),
  'icon_star_outline.png': line('star', { color: colors.yellow, ...large }),
  'icon_star_filled.png': solid('star', { color: colors.yellow, ...large }),
  'bookmark.png': line('bookmark'),
  'bookmark_filled.png': solid('bookmark'),
  'like.png': line('thumbs-up'),

  'comment_md.png': line('message-circle'),
  'message.png': line('message-square'),
  'box_message.png': line('message-square-text'),
  'chat.png': line('messages-square'),
  'reply.png': line('reply'),
  'paperplane.png': line('send'),
  'user_add.png': line('user-plus'),
  'timerIcon.png': line('timer'),
  'bell.png': line('bell'),
  'bell_with_indicator.png': line('bell-dot'),
  'contactSupport.png': line('life-buoy'),
  'find_answer.png': line('message-circle-question-mark'),

  'my_sets.png': line('layers'),
  'song_book.png': line('book-audio'),
  'ebook.png': line('book-open'),
  'basket.png': line('shopping-basket'),
  'cloud.png': line('cloud-upload'),
  'scores.png': line('file-music', large),
  'empty.png': line('layers', large),
  'note_md.png': line('music', large),

  'play_filled.png': solid('play'),
  'play_filled2.png': solid('play'),
  'play_courses.png': solid('play', large),
  'courses-play.png': solid('play'),
  'now_playing.png': line('audio-lines'),
  'now_playing@3x.png': line('audio-lines'),
  'pause.png': solid('pause', large),
  'autograde_pause.png': solid('pause'),
  'stop_filled2.png': solid('square'),
  'rewind_score.png': line('skip-back'),
  'rewind-back.png': line('rotate-ccw', large),
  'rewind-back-bold.png': line('rotate-ccw', { ...bold, ...large }),
  'rewind-forward.png': line('rotate-cw', large),
  'rewind-forward-bold.png': line('rotate-cw', { ...bold, ...large }),
  'skip-right.png': line('skip-forward', large),
  'fullscreen.png': line('maximize'),
  'fullscreen_out.png': line('minimize'),
  'expand.png': line('expand'),
  'collapse_fullscreen.png': line('shrink'),
  'zoom_in.png': line('zoom-in'),
  'zoomIn.png': line('zoom-in'),
  'volume_down.png': line('volume-1'),
  'volume_up.png': line('volume-2'),

  'score_loop.png': line('repeat'),
  'score_cursor.png': line('cursor'),
  'metronome.png': line('metronome'),
  'mixer.png': line('sliders-vertical'),
  'auto_grade.png': line('mic'),
  'autograde_pitch.png': line('pitch', { color: brandColors.contentOnColor, ...large }),
  'autograde_rhythm.png': line('metronome', { color: brandColors.contentOnColor, ...large }),
  'crop_handle.png': line('grip', { color: brandColors.contentOnColor, weight: 1, box: [4, 16] }),

  'kivo_logo_new.png': solid('logo', { area: true, size: 44 }),
  'icon-logo.png': solid('logo', { area: true, color: brandColors.accentBrand, size: 48 }),

  // Letters in a frame, because the real logos are trademarks of these companies.
  'facebook.png': line('square-letter-f'),
  'google.png': line('square-letter-g'),
  'apple.png': line('square-letter-a'),

  // Faces for rating a lesson, from poor to excellent.
  'feedback1.png': line('angry', { color: colors.redError, ...large }),
  'feedback2.png': line('frown', { color: colors.orangeLabel, ...large }),
  'feedback3.png': line('meh', { color: colors.yellow, ...large }),
  'feedback4.png': line('smile', { color: colors.active, ...large }),
  'feedback5.png': line('laugh', { color: colors.greenLabel, ...large }),
};

const DENSITY = 3;

export function drawIcon({ name, filled, area, color = ink, weight = 1.75, size = 32, box = [24, 24] }) {
  const [width, height] = box;
  const scale = box[0] === 24 ? size / 24 : 2;
  const paint = `fill="${filled ? color : 'none'}" ${area ? '' : `stroke="${color}" stroke-width="${weight}" stroke-linecap="round" stroke-linejoin="round"`}`;
  const paths = getIconPaths(name)
    .map((d) => `<path d="${d}" fill-rule="evenodd"/>`)
    .join('');
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width * scale * DENSITY}" height="${height * scale * DENSITY}"><g ${paint}>${paths}</g></svg>`;
}
