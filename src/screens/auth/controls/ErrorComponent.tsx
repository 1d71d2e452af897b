import { StyleSheet } from 'react-native';
import { translate } from '@/locale';
import { AppText } from '@/ui';

/** Returns the text to show for an error. "facebook" has none, because an alert has already appeared. */
function getErrorText(error: string | null) {
  if (error === 'login' || error === 'email') return translate('alerts.login_error.message');
  return error === 'facebook' ? null : error;
}

/** Error message above a sign-in or sign-up form. */
export function ErrorComponent({ error }: { error: string | null }) {
  const text = getErrorText(error);
  return !!text && <AppText role="alert" oldColor="error" textAlign="center" rawText={text} style={styles.text} />;
}

const styles = StyleSheet.create({ text: { fontSize: 14, lineHeight: 20, marginBottom: 8 } });
