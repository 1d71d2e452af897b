/*
 * Opens a support page and tracks its loading state, asking for an email address if a conversation
 * has none. In that case `openSupport` stops at the prompt, and `submitEmail` saves the address,
 * resets the support identity and calls `openSupport` again after a delay.
 */
import { useState } from 'react';
import { useSubmit } from '@/api';
import { succeeds, useDebouncedCallback } from '@/core';
import { changeProfileEmailAction, getReplyEmail } from '@/legacy/profile';
import { resetIdentity, showConversations, showHelpCenter } from '@/modules/auth/supportIdentity';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { useActions, useValues } from '@/store';

/**
 * The keys double as the modes that callers pass and as the values of `loadingMode`.
 */
const pages = {
  questions: { show: showHelpCenter, event: AnalyticsEvents.SUPPORT_OPEN_HELPCENTER },
  conversation: { show: showConversations, event: AnalyticsEvents.SUPPORT_OPEN_CONVERSATIONS },
};
type Mode = keyof typeof pages;

/** Delay in ms between the dialog for the email address and the conversation, so that the dialog can close first. */
const dialogCloseDelay = 500;

/** Opens the help center or a conversation with customer support, which needs the user's email address for replies. */
export function useSupport() {
  const [email] = useValues([getReplyEmail]);
  const { saveEmail } = useActions({ saveEmail: changeProfileEmailAction });
  const [loadingMode, setLoadingMode] = useState<Mode>();
  const [isEmailPromptOpen, setIsEmailPromptOpen] = useState(false);

  const [openSupport] = useSubmit(async (mode: Mode) => {
    if (mode === 'conversation' && !email) {
      setIsEmailPromptOpen(true);
      reportEvent(AnalyticsEvents.SUPPORT_MODAL_EMAIL);
      return;
    }
    setLoadingMode(mode);
    // The event is sent only once the page has opened. An error is reported and not rethrown, so
    // the loading state below is cleared either way and the user can try again.
    try {
      await pages[mode].show();
      reportEvent(pages[mode].event);
    } catch (error) {
      sendMessage('openSupport', error);
    }
    setLoadingMode(undefined);
  });
  const delayedOpenSupport = useDebouncedCallback(openSupport, dialogCloseDelay);

  const [submitEmail] = useSubmit(async (typedEmail: string) => {
    setIsEmailPromptOpen(false);
    // Submitting nothing acts like closing the dialog, but without the close event.
    if (!typedEmail) return;
    saveEmail(typedEmail);
    // The address is saved before the reset, so that the user is next identified with it.
    await succeeds(resetIdentity(), 'resetIdentity');
    delayedOpenSupport.call('conversation');
  });

  function closeEmailPrompt() {
    setIsEmailPromptOpen(false);
    reportEvent(AnalyticsEvents.SUPPORT_MODAL_CLOSE);
  }

  return { openSupport, loadingMode, isEmailPromptOpen, submitEmail, closeEmailPrompt };
}
