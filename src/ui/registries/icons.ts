/*
 * Maps icon names to the picture files that ship with the app. The table is built once at load,
 * when the platform decides the form of the URIs and the suffix of some file names. Other code
 * reads it through `icons()`, and `IconName` limits the names it can use.
 */
import { platform } from '@/core';
import { createAssetSources } from './assetSource';

/** File name suffix of three pictures. For these, Android uses the files with triple density. */
const densitySuffix = platform.isIos ? '' : '@3x';

const iconSources = createAssetSources({
  // Score screen and its sheets
  settings: 'score_settings.png',
  cursor: 'score_cursor.png',
  loopScore: 'score_loop.png',
  rewindScore: 'rewind_score.png',
  playFilled2: 'play_filled2.png',
  stopFilled2: 'stop_filled2.png',
  metronome: 'metronome.png',
  mixerIcon: 'mixer.png',
  zoomIn: 'zoom_in.png',
  autoGrade: 'auto_grade.png',
  scoreFullscreen: 'expand.png',
  scoreCollapseFullscreen: 'collapse_fullscreen.png',
  chevronLeft: 'chevron_left.png',
  expandSpoiler: 'expand_spoiler.png',
  lowVolumeIcon: 'volume_down.png',
  highVolumeIcon: 'volume_up.png',
  eyeOffIcon: 'eye_no_result.png',
  downloadFileIcon: 'download_file.png',
  shareIcon: 'share_ios.png',
  saveScore: 'bookmark.png',
  scoreSaved: 'bookmark_filled.png',
  rateStar: 'rate_star.png',
  rateStarFilled: 'rate_star_filled.png',
  removeFavourite: 'removeFavourite.png',
  contactSupport: 'contactSupport.png',
  findAnswer: 'find_answer.png',
  minusMd: 'minus_md.png',
  // Score actions and rows
  outlinedStarIcon: 'star_outline.png',
  commentIcon: 'box_message.png',
  favoriteIcon: 'heart.png',
  moreHorizontal: 'more-horizontal.png',
  eyeIcon: 'visiblility_on.png',
  starFilled: 'star_filled.png',
  plusMd: 'plus_md.png',
  noteIcon: 'note_md.png',
  filledStarIcon: 'icon_star_filled.png',
  // Library
  searchIcon: 'search.png',
  scoreIcon: 'heart_score.png',
  courseIcon: 'heart_course.png',
  setsIcon: 'my_sets.png',
  myScoresIcon: 'cloud.png',
  emptyMyScores: 'cloud.png',
  songBookIcon: 'song_book.png',
  basketIcon: 'basket.png',
  icEbookFavorite: 'ic_favorite_books.png',
  icEbookOrder: 'ebook.png',
  plusAdd: 'plus_add.png',
  iconEditSecond: 'icon_edit.png',
  iconTrashSecond: 'icon-trash.png',
  // Courses
  coursesPlayIcon: 'courses-play.png',
  coursesShareIcon: 'share_ios.png',
  addFavoriteIcon: 'heart.png',
  removeFavoriteIcon: 'heart_filled.png',
  dotsHorizontalIcon: 'more-horizontal.png',
  successIcon: 'success.png',
  nowPlaying: `now_playing${densitySuffix}.png`,
  sendIcon: 'paperplane.png',
  iconAnswer: 'reply.png',
  feedback1: 'feedback1.png',
  feedback2: 'feedback2.png',
  feedback3: 'feedback3.png',
  feedback4: 'feedback4.png',
  feedback5: 'feedback5.png',
  // Practice mode
  closeRoundedIcon: 'close_rounded.png',
  iconZoomImage: 'zoomIn.png',
  playFilled: 'play_filled.png',
  autogradePause: 'autograde_pause.png',
  autogradePitch: 'autograde_pitch.png',
  autogradeRhythm: 'autograde_rhythm.png',
  cropIcon: 'crop.png',
  autogradeCropHandle: 'crop_handle.png',
  // Songbooks
  ebooksBooks: 'ebooks_books.png',
  ebooksWave: 'ebooks_wave.png',
  // Profile and activity
  likeIcon: 'like.png',
  bellNotificationIcon: 'bell.png',
  // Shared components
  vellora2: 'vellora_2.png',
  velloraLogo: 'vellora_logo.png',
  iosBackIcon: 'ios_back_icon.png',
  iconCheckbox: `checkbox${densitySuffix}.png`,
  radioButtonIcon: 'radiobutton.png',
  chevronDownIcon: `chevron_down${densitySuffix}.png`,
});

/**
 * Returns the same object on each call, so the sources keep their identity between renders.
 * Callers share it and must not change it.
 */
export const icons = () => iconSources;

/**
 * Derived from the table, so a new entry extends the type, and a removed one makes its remaining
 * uses fail the type check.
 */
export type IconName = keyof typeof iconSources;
