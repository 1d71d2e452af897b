/*
 * Renders a fixed consent sentence with links to the terms and the privacy policy, which are
 * nested in the text so that they flow and wrap with the words around them.
 */
import { StyleSheet } from 'react-native';
import { privacyLink, termsLink } from '@/modules/auth/webPages';
import { AppText, layout } from '@/ui';
import { LinkText } from './LinkText';

/** Legal text of the sign-up form, in English for all languages. */
export const ConsentComponent = () => (
  <AppText oldColor="text400" textAlign="center" style={styles.text}>
    By signing up, you confirm that you agree to our <LinkText url={termsLink}>Terms Of Service</LinkText> and have read
    and understood our <LinkText url={privacyLink}>Privacy Policy</LinkText>.
  </AppText>
);

const styles = StyleSheet.create({ text: { marginVertical: layout.marginMd } });
