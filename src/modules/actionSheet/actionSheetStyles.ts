/*
 * Defines the styles that the action sheet's components share, from the sheet and its rows to
 * score details and ratings. Small base objects are spread into the entries, and keys after a
 * spread replace those from it, so the order within an entry matters. The radio styles go into
 * both exported style sheets, because `Radio` gets one of the two from the design experiment. The
 * values are computed once, when the module loads.
 */
import { StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import { platform } from '@/core';
import { colors, layout, styleConstants } from '@/ui';

/**
 * Colors come from two sources: rows and radio buttons use the `colors` palette, while score
 * details and ratings use these constants. Recoloring the sheet means looking at both.
 */
const {
  COLOR_ABSOLUTELY_BLACK,
  COLOR_BLACK,
  COLOR_BLUE_300,
  COLOR_GREY_100,
  COLOR_GREY_200,
  COLOR_GREY_500,
  COLOR_GREY_800,
  COLOR_LINK,
  COLOR_SILVER_DEEP,
  COLOR_WHITE,
  MARGIN_MD,
  MARGIN_SM,
  MARGIN_XM,
  MARGIN_XS,
  MAX_WIDTH_TABLET_CONTAINER,
} = styleConstants;

/**
 * Used by `title`, `infoTitle` and `infoHeaderTitle`. Button titles don't use it and keep the
 * weight 500 on Android too.
 */
const headingWeight: TextStyle = { fontWeight: platform.isAndroid ? 'bold' : '500' };
/**
 * `itemText` and `infoUserName` add `flexShrink` so that a long text wraps within such a row, as
 * React Native doesn't shrink children by default.
 */
const row: ViewStyle = { flexDirection: 'row', alignItems: 'center' };
const centered: ViewStyle = { alignItems: 'center', justifyContent: 'center' };
/**
 * The button entries spread this first and then override what differs: `sayThanksButton` keeps the
 * height 40 and the radius 2, `infoSkipButton` gets 40 and 4, and `infoViewFavoriteButton` gets 44
 * and `layout.buttonRadius`. A spread at the end would undo these overrides.
 */
const button: ViewStyle = { ...centered, flexDirection: 'row', alignSelf: 'stretch', height: 40, borderRadius: 2 };
/**
 * Has no color, so each title that spreads it must add one that is readable on its button's
 * background.
 */
const buttonTitle: TextStyle = { fontSize: 14, fontWeight: '500' };
/**
 * Two entries use this object without a spread, so an edit here changes both texts. To change just
 * one, spread the object there and add the difference.
 */
const savedText: TextStyle = { color: COLOR_ABSOLUTELY_BLACK, fontSize: 16, lineHeight: 24, textAlign: 'center' };

/** Styles of a radio button, which are the same in both variations of the design experiment. */
const radioStyles = {
  radioContainer: {
    ...centered,
    width: 20,
    height: 20,
    marginEnd: 10,
    borderRadius: 10,
    borderWidth: 1,
    borderColor: colors.gray200,
  },
  selectedRadioContainer: { backgroundColor: colors.blue600 },
  radioCore: { ...centered, width: 10, height: 10, borderRadius: 5, backgroundColor: colors.blue600 },
} as const;

/**
 * `Radio` uses this type for both variations, so it can only read these three entries from the
 * experiment's styles. It takes `radioDot` straight from `actionSheetStyles`. A style for one
 * variation alone belongs here, since an edit of `radioStyles` reaches both.
 */
export const expStyles = StyleSheet.create(radioStyles);

/**
 * Some sizes depend on each other. Radio buttons are round because the radius is half the size: 10
 * for 20, and 5 for the core's 10. `infoMetaTitle` and `infoMetaValue` share a row's width 2 to 5
 * after the margin of 8, so in a row of 358 they get 100 and 250. `infoMetaCut` has room for three
 * lines of 20 and one `MARGIN_XS`. `padding` starts at its parent's bottom edge and continues it
 * in white at the same size.
 */
export const actionSheetStyles = StyleSheet.create({
  // The sheet
  sheetHeader: {
    alignSelf: 'center',
    width: '100%',
    maxWidth: MAX_WIDTH_TABLET_CONTAINER,
    marginBottom: MARGIN_SM,
    borderTopLeftRadius: 8,
    borderTopRightRadius: 8,
    backgroundColor: COLOR_WHITE,
  },
  sheetContent: { width: '100%', backgroundColor: COLOR_WHITE },
  scrollHandle: {
    alignSelf: 'center',
    width: 48,
    height: 6,
    marginTop: MARGIN_XS,
    marginBottom: 6,
    borderRadius: 6,
    backgroundColor: COLOR_GREY_200,
  },
  separator: { height: StyleSheet.hairlineWidth, marginVertical: 4, backgroundColor: COLOR_GREY_100 },
  padding: { position: 'absolute', top: '100%', width: '100%', height: '100%', backgroundColor: COLOR_WHITE },

  // Lists of rows
  titleContainer: { marginHorizontal: 20, marginTop: 2, marginBottom: 4 },
  title: { ...headingWeight, color: colors.text900, fontSize: 16, lineHeight: 20 },
  description: { color: colors.text900, fontSize: 14, lineHeight: 20 },
  item: { ...row, minHeight: 42, marginBottom: 4, paddingHorizontal: 20 },
  bigItem: { ...row, height: 20, marginTop: 6, paddingStart: 20, backgroundColor: colors.white },
  itemText: { flexShrink: 1, color: colors.text900, fontSize: 14, lineHeight: 21 },
  bigItemText: { color: colors.text900, fontSize: 20, fontWeight: '600', lineHeight: 21 },
  itemTextRed: { color: colors.redError, fontSize: 14, lineHeight: 21 },
  icon: { width: 20, marginEnd: 8, tintColor: colors.text900 },
  redIcon: { width: 20, marginEnd: 8, tintColor: colors.redError },
  defaultImageStyle: { width: 20, height: 20 },
  ...radioStyles,
  radioDot: { width: 20, height: 20, borderRadius: 5, backgroundColor: colors.white, tintColor: colors.blue600 },

  // A score's details
  infoTitleContainer: { marginHorizontal: MARGIN_MD, marginBottom: MARGIN_SM },
  infoTitle: { ...headingWeight, color: COLOR_GREY_800, fontSize: 20, lineHeight: 28 },
  infoCounterContainer: { ...row, marginHorizontal: MARGIN_MD, marginBottom: MARGIN_SM },
  infoCounter: { ...row, marginEnd: MARGIN_MD },
  infoCounterIcon: { width: 16, height: 16, marginEnd: MARGIN_XS, tintColor: COLOR_SILVER_DEEP },
  infoCommentIcon: { width: 16, height: 16, marginEnd: MARGIN_XS, tintColor: COLOR_SILVER_DEEP },
  infoCounterStarIcon: { width: 16, height: 16, marginEnd: MARGIN_XS, tintColor: COLOR_SILVER_DEEP },
  infoCounterTitle: { color: COLOR_GREY_500, fontSize: 14, lineHeight: 20 },
  infoUserContainer: { ...row, marginHorizontal: MARGIN_MD, marginVertical: MARGIN_XS },
  infoUserImage: { width: 20, height: 20, marginEnd: MARGIN_SM, borderRadius: 10 },
  infoUserName: { flexShrink: 1, color: COLOR_BLACK, fontSize: 14, lineHeight: 20 },
  infoContainer: { marginHorizontal: MARGIN_MD, marginVertical: MARGIN_SM },
  infoHeader: { ...row, justifyContent: 'space-between', marginBottom: MARGIN_XS },
  infoHeaderTitle: { ...headingWeight, color: COLOR_BLACK, fontSize: 16, lineHeight: 20 },
  infoMeta: { flexDirection: 'row', marginBottom: MARGIN_XS },
  infoMetaCut: { maxHeight: 60 + MARGIN_XS, overflow: 'hidden' },
  infoMetaTitle: { flex: 2, color: COLOR_GREY_500, fontSize: 14, lineHeight: 20 },
  infoMetaValue: { flex: 5, marginStart: 8, color: COLOR_BLACK, fontSize: 14, lineHeight: 20 },
  infoBody: { color: COLOR_BLACK, fontSize: 14, lineHeight: 20 },
  infoButtonContainer: { flexDirection: 'row', marginHorizontal: MARGIN_MD, marginVertical: MARGIN_SM },
  infoFavoriteButtonTitle: { ...buttonTitle, color: COLOR_BLACK, lineHeight: 16.41 },
  infoViewCommentsButton: { ...button, flex: 1, height: 20, backgroundColor: COLOR_LINK },
  infoViewCommentsIcon: { width: 20, height: 20, marginEnd: MARGIN_SM, tintColor: COLOR_WHITE },
  infoViewFavoriteButton: {
    ...button,
    height: 44,
    borderRadius: layout.buttonRadius,
    borderWidth: 1,
    borderColor: COLOR_GREY_100,
    backgroundColor: COLOR_WHITE,
  },
  infoFavoriteIcon: { width: 20, height: 20, marginEnd: MARGIN_SM },
  flexContainer: { flex: 1 },
  artistContainer: { ...row, flexWrap: 'wrap' },
  artistTitle: { color: COLOR_BLACK, fontSize: 14, lineHeight: 20 },
  artistButton: { color: COLOR_LINK, fontSize: 14, lineHeight: 20 },
  artistButtonContainer: { marginStart: MARGIN_XS },

  // Ratings, comments and buttons
  starContainer: { ...row },
  starSubtitledContainer: {
    ...row,
    alignSelf: 'center',
    justifyContent: 'space-between',
    width: '100%',
    maxWidth: 320,
  },
  star: { width: 24, height: 24, margin: 8 },
  smallStar: { width: 16, height: 16, marginVertical: 2 },
  starSubtitled: { width: 36, height: 36 },
  sayThanksButton: { ...button, marginHorizontal: 24, marginBottom: 12, backgroundColor: COLOR_LINK },
  yourRatingWasSavedText: savedText,
  yourReviewsHelpsText: savedText,
  fullWidth: { width: '100%' },
  infoComment: {
    height: 64,
    marginVertical: 8,
    padding: MARGIN_XM,
    borderRadius: 8,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: COLOR_GREY_100,
    fontSize: 14,
    lineHeight: 20,
    textAlignVertical: 'top',
  },
  skipButtonContainer: { flex: 2, marginEnd: MARGIN_SM },
  infoSkipButton: { ...button, borderRadius: 4, backgroundColor: COLOR_GREY_200 },
  infoSubmitButton: { ...button, flex: 3, borderRadius: 4, backgroundColor: COLOR_LINK },
  infoSkipButtonTitle: { ...buttonTitle, color: COLOR_BLACK },
  infoSubmitButtonTitle: { ...buttonTitle, maxHeight: 20, color: COLOR_WHITE, lineHeight: 16.41 },
  disabledButton: { backgroundColor: COLOR_BLUE_300 },
  textButton: { alignSelf: 'flex-start', maxWidth: '100%', paddingVertical: MARGIN_XS },
  textButtonTitle: { color: COLOR_LINK, fontSize: 14, lineHeight: 20 },
});
