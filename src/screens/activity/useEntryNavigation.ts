/*
 * Turns a feed entry into four actions that report analytics events and then open a profile, a
 * score or its comments. The ids are worked out once per render and shared by the actions. Each
 * action checks its id before it does anything, so a tap without a target isn't reported either.
 */
import type { FeedEntry } from '@/legacy/activity';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { reportScoreClick } from '@/modules/score/scoreEvents';
import { saveScoreMetaInState } from '@/modules/score/scoreThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions } from '@/store';

/**
 * Derived from the hook, so the components that receive the actions follow any change to them.
 */
export type EntryNavigation = ReturnType<typeof useEntryNavigation>;

/** Returns the navigation actions of a feed entry. They do nothing if the entry lacks the id of their target. */
export function useEntryNavigation(entry: FeedEntry) {
  const { navigate } = useAppNavigation();
  const { saveMeta } = useActions({ saveMeta: saveScoreMetaInState });
  const { verb, data, scoreTitle } = entry;
  // Comments contain the id of their score, even if the score record itself has none.
  const scoreId = data.score?.id ?? data.scoreId;
  // Puts the id that was found back into the record. A score with only the title "Gulls" and a
  // comment's `scoreId` of 9 become `{ title: 'Gulls', id: 9 }`.
  const score = { ...data.score, id: scoreId };

  // Shared by the actor and the author, who differ in the event and in where their id comes from.
  function openProfile(eventTitle: string, userId?: number, userName?: string) {
    if (!userId) return;
    reportEvent(AnalyticsEvents.NOTIFICATION_MODAL_CLICK);
    reportEvent(eventTitle, { verb, userId });
    reportEvent(AnalyticsEvents.NOTIFICATIONS_SETTINGS_FOLLOWER_TURN);
    navigate(Screen.profileMain, { userId, userName });
  }

  return {
    openActor: () => openProfile(AnalyticsEvents.FEED_OPEN_USER, entry.firstUserId, entry.firstUserName),
    openAuthor: () => openProfile(AnalyticsEvents.FEED_OPEN_AUTHOR, entry.scoreAuthorId, entry.scoreAuthorName),
    openScore: () => {
      if (!scoreId) return;
      reportEvent(AnalyticsEvents.NOTIFICATION_MODAL_CLICK);
      reportEvent(AnalyticsEvents.FEED_OPEN_SCORE, { verb, scoreId, scoreTitle });
      reportScoreClick(score);
      navigate(Screen.score, { score });
    },
    openComments: () => {
      if (!scoreId) return;
      reportEvent(AnalyticsEvents.FEED_OPEN_COMMENTS, { verb, scoreId, scoreTitle });
      reportEvent(AnalyticsEvents.NOTIFICATIONS_SETTINGS_SCORE_COMMENTED_TURN);
      // The comments route gets only the title and the id, so save the rest of the score in the
      // store before opening it.
      saveMeta(score);
      navigate(Screen.comments, { scoreTitle, scoreId });
    },
  };
}
