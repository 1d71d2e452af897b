const localCharacter = "[a-zA-Z0-9\\-!#$%&'*+/=?^_{|}~]";
const localPart = `${localCharacter}(\\.?(${localCharacter}|\`))*`;
const domain = '[a-zA-Z0-9](-*\\.?[a-zA-Z0-9])*';
const topLevelDomain = '[a-zA-Z](-?[a-zA-Z0-9])+';
const emailPattern = new RegExp(`^${localPart}@${domain}\\.${topLevelDomain}$`);

/** Checks the length and the format of an email address, and the length of its parts. */
export function isEmailValid(email: string) {
  if (email.length > 254 || !emailPattern.test(email)) return false;
  const [name = '', host = ''] = email.split('@');
  return name.length <= 64 && host.split('.').every((label) => label.length <= 63);
}
