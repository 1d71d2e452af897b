/** Whether a password follows each rule. Rules that are left out aren't shown, and count as broken. */
export interface PasswordRules {
  passwordLength?: boolean;
  passwordNumber?: boolean;
  passwordLowerCase?: boolean;
  passwordSpecialCharacters?: boolean;
  passwordUpperCase?: boolean;
}

export type PasswordStrength = 'weak' | 'normal' | 'strong';

export const handlePasswordValidateNumbers = (password: string) => /[0-9]/.test(password);
export const handlePasswordValidateLowerCase = (password: string) => /[a-z]/.test(password);
export const handlePasswordValidateUpperCase = (password: string) => /[A-Z]/.test(password);
/** Checks for special characters. Accented letters and letters of other scripts count, too. */
export const handlePasswordValidateCharacters = (password: string) => /[^0-9a-zA-Z]/.test(password);

export const validatePasswordRules = (password: string) => ({
  passwordLength: password.length >= 8,
  passwordNumber: handlePasswordValidateNumbers(password),
  passwordLowerCase: handlePasswordValidateLowerCase(password),
  passwordSpecialCharacters: handlePasswordValidateCharacters(password),
  passwordUpperCase: handlePasswordValidateUpperCase(password),
});

export function passwordStrongType({ passwordLength, ...characterRules }: PasswordRules): PasswordStrength {
  const metRuleCount = Object.values(characterRules).filter(Boolean).length;
  if (!passwordLength || metRuleCount < 2) return 'weak';
  return metRuleCount === 4 ? 'strong' : 'normal';
}

/** Whether the password is strong enough for a sign-up. */
export const isPasswordAcceptable = (password: string) =>
  passwordStrongType(validatePasswordRules(password)) !== 'weak';
