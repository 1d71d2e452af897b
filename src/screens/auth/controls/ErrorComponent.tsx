import { StyleSheet } from 'react-native';
import { translate } from '@/locale';
import { AppText } from '@/ui';

/** Marks stand for a field, and "facebook" for a failure that an alert has told already. All else is a sentence of the service. */
function toText(error: string | null) {
  if (error === 'login' || error === 'email') return translate('alerts.login_error.message');
  return error === 'facebook' ? null : error;
}

/** Above a form: what went wrong with it. */
export function ErrorComponent({ error }: { error: string | null }) {
  const text = toText(error);
  return !!text && <AppText role="alert" oldColor="error" textAlign="center" rawText={text} style={styles.text} />;
}

const styles = StyleSheet.create({ text: { fontSize: 14, lineHeight: 20, marginBottom: 8 } });
