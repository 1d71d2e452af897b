/*
 * Renders a password's rule results as a heading followed by one line per rule. It checks nothing
 * itself: the caller passes the finished `PasswordRules`, from which `passwordStrongType` derives
 * the strength and the `rules` table picks the titles. The heading is a plain title for an empty
 * password and a coloured strength otherwise.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { translate, type TranslationKey } from '@/locale';
import { type PasswordRules, type PasswordStrength, passwordStrongType } from '@/modules/auth/passwordRules';
import { AppText, colors, Icon, images } from '@/ui';

/**
 * The order here is the order on screen. A rule missing from this table is never displayed, even
 * if `validates` has a result for it.
 */
const rules: [keyof PasswordRules, TranslationKey][] = [
  ['passwordLength', 'screen_new_account.password_rules_length'],
  ['passwordLowerCase', 'screen_new_account.password_rules_lowercase_letters'],
  ['passwordUpperCase', 'screen_new_account.password_rules_uppercase_letters'],
  ['passwordNumber', 'screen_new_account.password_rules_numbers'],
  ['passwordSpecialCharacters', 'screen_new_account.password_rules_special_characters'],
];

/**
 * `satisfies` makes a strength without a colour a type error, while `as const` keeps the exact
 * colour names that `oldColor` receives.
 */
const strengthColors = {
  weak: 'contentError',
  normal: 'contentWarning',
  strong: 'accentMonetization',
} as const satisfies Record<PasswordStrength, string>;

interface Props {
  validates: PasswordRules;
  /** Whether to show a title above the rules instead of the password's strength. */
  isEmptyPassword: boolean;
  style?: StyleProp<ViewStyle>;
}

/**
 * The strength also forms the end of the translation key, so `weak` reads
 * `screen_new_account.password_strength_weak`. A new strength needs both a colour and a text. The
 * polite live region lets a screen reader announce a change without interrupting speech.
 */
function StrengthLine({ strength }: { strength: PasswordStrength }) {
  return (
    <AppText oldColor="contentInactive" style={styles.text} aria-live="polite">
      {translate('screen_new_account.password_strength')}{' '}
      <AppText
        oldColor={strengthColors[strength]}
        localized={`screen_new_account.password_strength_${strength}`}
        style={styles.text}
      />
    </AppText>
  );
}

/**
 * The checkbox role only conveys met or unmet to a screen reader; the user can't toggle it, and
 * `tabIndex` -1 keeps it out of the keyboard's tab order.
 */
const PasswordRuleView = ({ title, isValid }: { title: string; isValid: boolean }) => (
  <View role="checkbox" aria-checked={isValid} aria-readonly aria-label={title} tabIndex={-1} style={styles.rule}>
    <Icon
      source={isValid ? images.iosCheck : images.minusMd}
      style={[styles.icon, { tintColor: isValid ? colors.accentMonetization : colors.contentInactive }]}
    />
    <AppText oldColor="contentInactive" rawText={title} style={styles.text} />
  </View>
);

/** Shows how strong a password is, and which rules it follows. */
export function PasswordRulesView({ validates, isEmptyPassword, style }: Props) {
  return (
    <View style={[styles.list, style]}>
      <View style={styles.heading}>
        {isEmptyPassword ? (
          <AppText oldColor="contentInactive" localized="screen_new_account.password_rules_title" style={styles.text} />
        ) : (
          <StrengthLine strength={passwordStrongType(validates)} />
        )}
      </View>
      {rules.map(([ruleName, titleKey]) => {
        // `undefined` means that the rule doesn't apply, so its line is left out. `false` is an
        // unmet rule and still gets a line, which is why the test below compares with `undefined`
        // instead of checking truthiness.
        const isValid = validates[ruleName];
        return (
          isValid !== undefined && <PasswordRuleView key={ruleName} title={translate(titleKey)} isValid={isValid} />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { pointerEvents: 'none' },
  heading: { marginBottom: 8 },
  rule: { flexDirection: 'row', alignItems: 'center', minHeight: 22, marginBottom: 4 },
  icon: { width: 9, height: 9, marginEnd: 4 },
  text: { fontSize: 12 },
});
