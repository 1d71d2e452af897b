import { openLink } from '@/core';
import { translate } from '@/locale';
import { privacyLink, termsLink } from '@/modules/auth/webPages';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { ListItem } from '@/ui';
import { ProfileSectionTitle, ProfileSettingsListItem } from '../ProfileSettingsListItem';
import { ProfileHelpModal } from './ProfileHelpModal';
import { useSupport } from './useSupport';

const openPage = (url: string, event: string) => () => {
  openLink(url).catch(() => {});
  reportEvent(event);
};

/** Help, and the small print. */
export function ProfileFeedbackList() {
  const { open, busyMode, isAskingEmail, submitEmail, closeQuestion } = useSupport();
  const openQuestions = () => open('questions');
  const openConversation = () => open('conversation');
  return (
    <>
      <ProfileSettingsListItem
        title={translate('profile.question_answers_title')}
        isLoading={busyMode === 'questions'}
        onPress={openQuestions}
      />
      <ProfileSettingsListItem
        title={translate('score_action_sheet.score_unavailable_contact')}
        isLoading={busyMode === 'conversation'}
        onPress={openConversation}
      />
      <ProfileSectionTitle title={translate('my_profile.more_section')} />
      <ListItem
        title={translate('terms_of_service')}
        onPress={openPage(termsLink, AnalyticsEvents.SUPPORT_TERMS_OF_SERVICE)}
      />
      <ListItem
        title={translate('my_profile.pp_title')}
        onPress={openPage(privacyLink, AnalyticsEvents.SUPPORT_PRIVACY_POLICY)}
      />
      {isAskingEmail && (
        <ProfileHelpModal
          emailRequired
          onSubmit={submitEmail}
          onClose={closeQuestion}
          showHelpCenter={openQuestions}
          showConversations={openConversation}
        />
      )}
    </>
  );
}
