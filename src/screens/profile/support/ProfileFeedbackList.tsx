/*
 * Lists the two support links and the two legal pages. The support links go through `useSupport`,
 * which either opens the page or asks for an email address first; its state decides which row
 * shows a spinner and whether the dialog is there. The legal links need no state and just open a
 * web page.
 */
import { openLink } from '@/core';
import { translate } from '@/locale';
import { privacyLink, termsLink } from '@/modules/auth/webPages';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { ListItem } from '@/ui';
import { ProfileSectionTitle, ProfileSettingsListItem } from '../ProfileSettingsListItem';
import { ProfileHelpModal } from './ProfileHelpModal';
import { useSupport } from './useSupport';

/**
 * Builds a press handler for one page. The event is reported without waiting for the link, so it
 * counts taps, including those where the page fails to open. The empty `catch` keeps such a
 * failure from becoming an unhandled rejection.
 */
const createPageOpener = (url: string, eventTitle: string) => () => {
  openLink(url).catch(() => {});
  reportEvent(eventTitle);
};
const openTOS = createPageOpener(termsLink, AnalyticsEvents.SUPPORT_TERMS_OF_SERVICE);
const openPrivacy = createPageOpener(privacyLink, AnalyticsEvents.SUPPORT_PRIVACY_POLICY);

/** Links to customer support and to the legal pages. */
export function ProfileFeedbackList() {
  // The dialog is mounted only while the prompt is open, so its text field starts empty each time.
  const { openSupport, loadingMode, isEmailPromptOpen, submitEmail, closeEmailPrompt } = useSupport();
  const onQuestionsAndAnswersPress = () => openSupport('questions');
  const onContactUsPress = () => openSupport('conversation');
  return (
    <>
      <ProfileSettingsListItem
        title={translate('profile.question_answers_title')}
        isLoading={loadingMode === 'questions'}
        onPress={onQuestionsAndAnswersPress}
      />
      <ProfileSettingsListItem
        title={translate('score_action_sheet.score_unavailable_contact')}
        isLoading={loadingMode === 'conversation'}
        onPress={onContactUsPress}
      />
      <ProfileSectionTitle title={translate('my_profile.more_section')} />
      <ListItem title={translate('terms_of_service')} onPress={openTOS} />
      <ListItem title={translate('my_profile.pp_title')} onPress={openPrivacy} />
      {isEmailPromptOpen && (
        <ProfileHelpModal
          emailRequired
          onSubmit={submitEmail}
          onClose={closeEmailPrompt}
          showHelpCenter={onQuestionsAndAnswersPress}
          showConversations={onContactUsPress}
        />
      )}
    </>
  );
}
