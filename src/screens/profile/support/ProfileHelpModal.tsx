/*
 * A dialog with two faces: a form for the email address, or a choice between the help center and a
 * conversation. `emailRequired` selects the title and the body together. The dialog holds the
 * typed text and hands it over on submit, but closing it and acting on the choice are up to the
 * parent.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';
import { useIsFocused } from '@react-navigation/native';
import { translate } from '@/locale';
import { CenteredModal, colors, CommonTouchable, FormButton, InputWithIcon, layout } from '@/ui';

interface Props {
  /** Whether to ask for an email address. Otherwise, the dialog asks which kind of help the user wants. */
  emailRequired: boolean;
  /**
   * Receives the text as typed, without a check or trimming, so it can be empty.
   */
  onSubmit: (email: string) => void;
  onClose: () => void;
  showHelpCenter: () => void;
  showConversations: () => void;
}

export function ProfileHelpModal({ emailRequired, onSubmit, onClose, showHelpCenter, showConversations }: Props) {
  // Kept here rather than in the form. The text survives while the dialog is merely hidden behind
  // another screen, and is lost when the parent unmounts it.
  const [email, setEmail] = useState('');
  const title = translate(emailRequired ? 'help_center.step_second.title' : 'help_center.step_first.title');
  return (
    <CenteredModal
      // Hidden while a link has opened another screen on top.
      isVisible={useIsFocused()}
      aria-label={title}
      onClose={onClose}
      backdropColor={colors.backdrop}
      style={styles.container}
    >
      <ScrollView keyboardShouldPersistTaps="handled" style={styles.box} contentContainerStyle={styles.content}>
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
        {emailRequired ? (
          <EmailInput email={email} onChange={setEmail} onSubmit={() => onSubmit(email)} />
        ) : (
          <HelpModeSelection showHelpCenter={showHelpCenter} showConversations={showConversations} />
        )}
      </ScrollView>
    </CenteredModal>
  );
}

interface EmailInputProps {
  email: string;
  onChange: (email: string) => void;
  onSubmit: () => void;
}

/**
 * The submit key of the keyboard and the button call the same handler, so both ways behave alike.
 */
function EmailInput({ email, onChange, onSubmit }: EmailInputProps) {
  const label = translate('screen_new_account.email');
  return (
    <>
      <Text style={styles.text}>{translate('help_center.step_second.text')}</Text>
      <InputWithIcon
        aria-label={label}
        placeholder={label}
        keyboardType="email-address"
        borderColor={colors.gray200}
        value={email}
        onChangeText={onChange}
        onSubmitEditing={onSubmit}
      />
      <FormButton label={translate('search.submit_button')} onPress={onSubmit} />
    </>
  );
}

/**
 * `Pick` takes the types of both callbacks from the dialog's props, so they can't drift apart.
 */
const HelpModeSelection = ({
  showHelpCenter,
  showConversations,
}: Pick<Props, 'showHelpCenter' | 'showConversations'>) => (
  <>
    <HelpMode title={translate('help_center.step_first.variants.first')} onPress={showHelpCenter} />
    <HelpMode title={translate('help_center.step_first.variants.second')} onPress={showConversations} />
  </>
);

/**
 * `hitSlop` widens the touch area by 8 on each side: a single line of 20 can be tapped over a
 * height of 36.
 */
const HelpMode = ({ title, onPress }: { title: string; onPress: () => void }) => (
  <CommonTouchable hitSlop={8} onPress={onPress}>
    <Text style={[styles.text, styles.link]}>{title}</Text>
  </CommonTouchable>
);

/**
 * A scroll view grows to fill its parent by default. With `flexGrow: 0` the white box is as tall
 * as its content, and scrolls if that doesn't fit.
 */
const styles = StyleSheet.create({
  container: { paddingHorizontal: 32 },
  box: {
    flexGrow: 0,
    width: '100%',
    maxWidth: layout.maxWidthTabletContainer,
    borderRadius: 8,
    backgroundColor: colors.white,
  },
  content: { gap: 16, padding: 20 },
  title: { color: colors.text900, fontSize: 20, fontWeight: '600', lineHeight: 28 },
  text: { color: colors.text900, fontSize: 14, lineHeight: 20 },
  link: { color: colors.link },
});
