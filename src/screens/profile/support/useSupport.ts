import { useState } from 'react';
import { useSubmit } from '@/api';
import { useDebounced } from '@/core';
import { changeProfileEmailAction, getProfileEmail, getProfileState } from '@/legacy/profile';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { resetIdentity, showConversations, showHelpCenter } from '@/modules/auth/supportIdentity';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { type RootState, useActions, useValues } from '@/store';

const pages = {
  questions: { show: showHelpCenter, event: AnalyticsEvents.SUPPORT_OPEN_HELPCENTER },
  conversation: { show: showConversations, event: AnalyticsEvents.SUPPORT_OPEN_CONVERSATIONS },
};
type Mode = keyof typeof pages;

const getHasEmail = (state: RootState) =>
  !!(authStoreChunk.props.getUser(state).email || getProfileEmail(state) || getProfileState(state).ownEmail);

/** The question has left the screen by then. */
const delayAfterQuestion = 500;

/** Opens the support's pages, one at a time. A conversation needs an address to reply to. */
export function useSupport() {
  const [hasEmail] = useValues([getHasEmail]);
  const { keepEmail } = useActions({ keepEmail: changeProfileEmailAction });
  const [busyMode, setBusyMode] = useState<Mode>();
  const [isAskingEmail, setIsAskingEmail] = useState(false);

  const [open] = useSubmit(async (mode: Mode) => {
    if (mode === 'conversation' && !hasEmail) {
      setIsAskingEmail(true);
      reportEvent(AnalyticsEvents.SUPPORT_MODAL_EMAIL);
      return;
    }
    setBusyMode(mode);
    try {
      await pages[mode].show();
      reportEvent(pages[mode].event);
    } catch (error) {
      sendMessage('openSupport', error);
    }
    setBusyMode(undefined);
  });
  const openSoon = useDebounced(open, delayAfterQuestion);

  const [submitEmail] = useSubmit(async (email: string) => {
    setIsAskingEmail(false);
    if (!email) return;
    keepEmail(email);
    await resetIdentity().catch((error: unknown) => sendMessage('resetIdentity', error));
    openSoon.call('conversation');
  });

  function closeQuestion() {
    setIsAskingEmail(false);
    reportEvent(AnalyticsEvents.SUPPORT_MODAL_CLOSE);
  }

  return { open, busyMode, isAskingEmail, submitEmail, closeQuestion };
}
