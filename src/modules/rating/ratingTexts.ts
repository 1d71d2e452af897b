/*
 * Maps the context in which a rating sheet opens to the translation keys of its title and
 * subtitle, for the states before and after the rating.
 */
import { type ActionSheetContext, ActionSheetContexts } from '@/legacy/settings';
import type { TranslationKey } from '@/locale';

interface Texts {
  title: TranslationKey;
  subtitle: TranslationKey;
}

/**
 * Shared by both contexts below, so changing a key here changes the two together.
 */
const thanksForRating: Texts = {
  title: 'scoreLiked.reviewAppText.title',
  subtitle: 'scoreLiked.reviewAppText.subtitle',
};

/** Texts of the rating sheet: `before` a rating, and `after` it, when the sheet asks for a review of the app. */
const textsByContext: Partial<Record<ActionSheetContext, { before: Texts; after: Texts }>> = {
  [ActionSheetContexts.FAVORITE]: {
    before: { title: 'scoreLiked.rateScoreText.title', subtitle: 'scoreLiked.rateScoreText.subtitle' },
    after: thanksForRating,
  },
  [ActionSheetContexts.ADD_TO_SONGBOOK]: {
    before: { title: 'scoreSaved.rateScoreText.title', subtitle: 'scoreLiked.rateScoreText.subtitle' },
    after: thanksForRating,
  },
};
/**
 * Used for a context without an entry above: PLAYBACK, for example, gets 'score_modals.rate_score'
 * before the rating and 'score_modals.rating_saved' after it.
 */
const defaultTexts: { before: Texts; after: Texts } = {
  before: { title: 'score_modals.rate_score', subtitle: 'score_modals.rate_score_hint' },
  after: { title: 'score_modals.rating_saved', subtitle: 'score_modals.rating_saved_hint' },
};

export const getRatingTexts = (context: ActionSheetContext) => textsByContext[context] ?? defaultTexts;
