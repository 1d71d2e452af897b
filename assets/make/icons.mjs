// The app's icons by file name. Each has one color and no background, so that the app can tint it.

import { getIconPaths } from './iconPaths.mjs';
import { brandColors, colors, ink } from './tokens.mjs';

/**
 * Gives an icon that is drawn only as an outline, because drawIcon paints no fill unless `filled`
 * is set. The options come last, so they replace whatever is set here, and what they leave out
 * gets the defaults of drawIcon.
 */
const lineIcon = (name, options) => ({ name, ...options });
/**
 * Fills the shapes and, by default, also draws their outline in the same color. That stroke makes
 * the shape larger by half its weight on each side: 0.875 units at the default 1.75. Icons with
 * cut-out details or an exact outline pass `withoutStroke`, because the stroke would narrow their
 * holes as well.
 */
const solidIcon = (name, options) => ({ name, filled: true, ...options });
/**
 * The weight is in units of the icon's own box, not in pixels, so it grows with `size`. At the
 * default size of 32 and three pixels per unit of size, 2.75 becomes 11 pixels, compared with 7
 * for the default weight.
 */
const bold = { weight: 2.75 };
/** Option for icons that are also displayed in a large size. */
const large = { size: 40 };

export const icons = {
  'close.png': lineIcon('x', { color: colors.text400 }),
  'close_design.png': lineIcon('x'),
  'icon_close.png': lineIcon('x'),
  'icon-close.png': lineIcon('x', bold),
  'close_rounded.png': lineIcon('circle-x'),
  'ios_check.png': lineIcon('check'),
  'ios_back_icon.png': lineIcon('arrow-left'),
  'ios_arrow_right.png': lineIcon('arrow-right'),
  'ios_forward_icon.png': lineIcon('chevron-right'),
  'arrow_forward_xs.png': lineIcon('chevron-right', bold),
  'chevron_left.png': lineIcon('chevron-left'),
  'chevron_down.png': lineIcon('chevron-down'),
  'chevron_down@3x.png': lineIcon('chevron-down'),
  'expand_spoiler.png': lineIcon('chevrons-up-down'),
  'plus_md.png': lineIcon('plus'),
  'plus_xs.png': lineIcon('plus', bold),
  'plus_add.png': lineIcon('circle-plus'),
  'minus_md.png': lineIcon('minus'),
  'more-horizontal.png': solidIcon('ellipsis'),
  'search.png': lineIcon('search'),
  'search_md.png': lineIcon('search'),
  'search_xs.png': lineIcon('search', bold),
  'share_ios.png': lineIcon('share'),
  'share_ios_design.png': lineIcon('share'),
  'copy_design.png': lineIcon('copy'),
  'bug_design.png': lineIcon('bug'),
  'download.png': lineIcon('download'),
  'download_file.png': lineIcon('file-down'),
  'icon_edit.png': lineIcon('pencil'),
  'icon-trash.png': lineIcon('trash-2'),
  'icon_delete.png': lineIcon('trash-2'),
  'icon_info.png': lineIcon('info'),
  'settings.png': lineIcon('settings'),
  'score_settings.png': lineIcon('settings-2'),
  'logout.png': lineIcon('log-out'),
  'position_arrows.png': lineIcon('chevrons-up-down'),
  'crop.png': lineIcon('crop'),

  'check_box_checked.png': solidIcon('tickedBox', { withoutStroke: true, color: colors.blue600 }),
  'check_box_unchecked.png': lineIcon('square', { color: colors.contentTertiary }),
  'checkbox.png': lineIcon('check', bold),
  'checkbox@3x.png': lineIcon('check', bold),
  'radiobutton.png': solidIcon('ringedDot', { withoutStroke: true, color: colors.blue600 }),
  'radio_button.jpg': solidIcon('tickedCircle', { withoutStroke: true, color: colors.active, ...large }),
  'radio_button_splash.png': solidIcon('fullDisc', { withoutStroke: true, color: colors.active, size: 48 }),
  'success.png': solidIcon('tickedCircle', { withoutStroke: true, color: colors.active }),

  'visibility_on.png': lineIcon('eye'),
  'visiblility_on.png': lineIcon('eye'),
  'visibility_off.png': lineIcon('eye-off'),
  'eye_no_result.png': lineIcon('eye-off', large),
  'eye.png': lineIcon('eye'),
  'envelope.png': lineIcon('mail'),

  'heart.png': lineIcon('heart'),
  'heart_filled.png': solidIcon('heart'),
  'favorite_lg.png': lineIcon('heart', large),
  'favorites_md.png': lineIcon('heart'),
  'removeFavourite.png': lineIcon('heart-off'),
  'heart_score.png': lineIcon('file-heart'),
  'heart_course.png': lineIcon('book-heart'),
  'ic_favorite_books.png': lineIcon('book-heart'),
  'star_outline.png': lineIcon('star'),
  'star_filled.png': solidIcon('star'),
  'rate_star.png': lineIcon('star'),
  'rate_star_filled.png': solidIcon('star'),
  'icon_star_outline.png': lineIcon('star', { color: colors.yellow, ...large }),
  'icon_star_filled.png': solidIcon('star', { color: colors.yellow, ...large }),
  'bookmark.png': lineIcon('bookmark'),
  'bookmark_filled.png': solidIcon('bookmark'),
  'like.png': lineIcon('thumbs-up'),

  'comment_md.png': lineIcon('message-circle'),
  'message.png': lineIcon('message-square'),
  'box_message.png': lineIcon('message-square-text'),
  'chat.png': lineIcon('messages-square'),
  'reply.png': lineIcon('reply'),
  'paperplane.png': lineIcon('send'),
  'user_add.png': lineIcon('user-plus'),
  'timerIcon.png': lineIcon('timer'),
  'bell.png': lineIcon('bell'),
  'bell_with_indicator.png': lineIcon('bell-dot'),
  'contactSupport.png': lineIcon('life-buoy'),
  'find_answer.png': lineIcon('message-circle-question-mark'),

  'my_sets.png': lineIcon('layers'),
  'song_book.png': lineIcon('book-audio'),
  'ebook.png': lineIcon('book-open'),
  'basket.png': lineIcon('shopping-basket'),
  'cloud.png': lineIcon('cloud-upload'),
  'scores.png': lineIcon('file-music', large),
  'empty.png': lineIcon('layers', large),
  'note_md.png': lineIcon('music', large),

  'play_filled.png': solidIcon('play'),
  'play_filled2.png': solidIcon('play'),
  'play_courses.png': solidIcon('play', large),
  'courses-play.png': solidIcon('play'),
  'now_playing.png': lineIcon('audio-lines'),
  'now_playing@3x.png': lineIcon('audio-lines'),
  'pause.png': solidIcon('pause', large),
  'autograde_pause.png': solidIcon('pause'),
  'stop_filled2.png': solidIcon('square'),
  'rewind_score.png': lineIcon('skip-back'),
  'rewind-back.png': lineIcon('rotate-ccw', large),
  'rewind-back-bold.png': lineIcon('rotate-ccw', { ...bold, ...large }),
  'rewind-forward.png': lineIcon('rotate-cw', large),
  'rewind-forward-bold.png': lineIcon('rotate-cw', { ...bold, ...large }),
  'skip-right.png': lineIcon('skip-forward', large),
  'fullscreen.png': lineIcon('maximize'),
  'fullscreen_out.png': lineIcon('minimize'),
  'expand.png': lineIcon('expand'),
  'collapse_fullscreen.png': lineIcon('shrink'),
  'zoom_in.png': lineIcon('zoom-in'),
  'zoomIn.png': lineIcon('zoom-in'),
  'volume_down.png': lineIcon('volume-1'),
  'volume_up.png': lineIcon('volume-2'),

  'score_loop.png': lineIcon('repeat'),
  'score_cursor.png': lineIcon('cursor'),
  'metronome.png': lineIcon('metronome'),
  'mixer.png': lineIcon('sliders-vertical'),
  'auto_grade.png': lineIcon('mic'),
  'autograde_pitch.png': lineIcon('pitch', { color: brandColors.contentOnColor, ...large }),
  'autograde_rhythm.png': lineIcon('metronome', { color: brandColors.contentOnColor, ...large }),
  'crop_handle.png': lineIcon('grip', { color: brandColors.contentOnColor, weight: 1, box: [4, 16] }),

  'kivo_logo_new.png': solidIcon('logo', { withoutStroke: true, size: 44 }),
  'icon-logo.png': solidIcon('logo', { withoutStroke: true, color: brandColors.accentBrand, size: 48 }),

  // Letters in a frame, because the real logos are trademarks of these companies.
  'facebook.png': lineIcon('square-letter-f'),
  'google.png': lineIcon('square-letter-g'),
  'apple.png': lineIcon('square-letter-a'),

  // Faces for rating a lesson, from poor to excellent.
  'feedback1.png': lineIcon('angry', { color: colors.redError, ...large }),
  'feedback2.png': lineIcon('frown', { color: colors.orangeLabel, ...large }),
  'feedback3.png': lineIcon('meh', { color: colors.yellow, ...large }),
  'feedback4.png': lineIcon('smile', { color: colors.active, ...large }),
  'feedback5.png': lineIcon('laugh', { color: colors.greenLabel, ...large }),
};

/**
 * Pixels per unit of `size`, so an icon of size 32 is 96 pixels wide. The factor is part of the
 * SVG's width and height, because make.mjs saves icons with its default density of 1. Passing a
 * density there too would multiply both.
 */
const DENSITY = 3;

/**
 * Only `name` is required. `box` is the width and height of the visible area in the icon's own
 * units, and it must match the coordinates of the path data, or the drawing is cut off or off
 * center.
 */
export function drawIcon({ name, filled, withoutStroke, color = ink, weight = 1.75, size = 32, box = [24, 24] }) {
  const [width, height] = box;
  // `size` counts only for a box that is 24 wide: size 40 gives 40 / 24, and with the density the
  // file is 120 pixels wide. Any other box has a fixed scale of 2 and ignores `size`, so the box
  // [4, 16] of the crop handle becomes 8 by 32 units, or 24 by 96 pixels.
  const scale = box[0] === 24 ? size / 24 : 2;
  // Fill and stroke share one color, so the icon keeps a single color for tinting. The fill must
  // be 'none' for line icons, because SVG fills paths with black by default.
  const paintAttributes = `fill="${filled ? color : 'none'}" ${withoutStroke ? '' : `stroke="${color}" stroke-width="${weight}" stroke-linecap="round" stroke-linejoin="round"`}`;
  // With the even-odd rule, a shape inside another one of the same path becomes a hole, in
  // whichever direction it is drawn. This works only within one path: separate paths are painted
  // over each other, and in one color they merge.
  const paths = getIconPaths(name)
    .map((d) => `<path d="${d}" fill-rule="evenodd"/>`)
    .join('');
  // The viewBox stays in icon units while width and height set the pixels, so path data and stroke
  // weight scale together. The paths inherit their paint from the group.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width * scale * DENSITY}" height="${height * scale * DENSITY}"><g ${paintAttributes}>${paths}</g></svg>`;
}
